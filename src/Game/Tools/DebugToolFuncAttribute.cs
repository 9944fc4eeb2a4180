namespace Varrowmede.Tools;

/// <summary>Marks a method that a developers' menu offers; the name is its path there, with slashes.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class DebugToolFuncAttribute(string name, bool closePanelAfterClose = false, params object[] param) : Attribute
{
    public string name { get; } = name;

    public bool closePanelAfterClose { get; } = closePanelAfterClose;

    public object[] param { get; } = param;
}
