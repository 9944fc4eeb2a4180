namespace Varrowmede.Engine.Ui;

/// <summary>
/// The named nodes of a layout as fields: <c>public required Button btnClose;</c> is the button of the node
/// <c>btnClose</c>. A field may be a <see cref="Engine.Node"/>, any component, another view, or a list of these for
/// several nodes of one name. A missing one is reported when it is required, and null when it is not.
/// </summary>
public abstract class View : Component;
