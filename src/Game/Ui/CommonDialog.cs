using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Ui;

/// <summary>A dialog whose opener binds what it needs.</summary>
public sealed class CommonDialog : KGameDialogBase<CommonDialogView>
{
    public new CommonDialogView view => base.view;
}

/// <summary>Parts that are known by their kind and number only.</summary>
public sealed class CommonDialogView : DialogViewBase
{
    public List<Button> buttons = [];
    public List<Image> images = [];
    public List<Text> texts = [];
    public List<Node> sceneObjects = [];
}
