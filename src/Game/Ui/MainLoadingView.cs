using Varrowmede.Engine;

namespace Varrowmede.Ui;

/// <summary>Base of the views of dialogs that wait for what the server sends.</summary>
public abstract class MainLoadingView : DialogViewBase
{
    /// <summary>Seen until it has come.</summary>
    public required Node imgLoading;
}
