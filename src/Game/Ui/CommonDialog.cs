using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui;

/// <summary>A dialog whose opener binds what it needs.</summary>
public sealed class CommonDialog : KGameDialogBase<CommonView>
{
    public new CommonView view => base.view;
}

/// <summary>Parts of a dialog, or of a row, that are known by their kind and number only.</summary>
public sealed class CommonView : DialogViewBase
{
    public List<Button> buttons = [];
    public List<Image> images = [];
    public List<Text> texts = [];
    public List<Node> sceneObjects = [];
}
