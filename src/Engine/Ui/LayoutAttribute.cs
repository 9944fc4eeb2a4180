namespace Varrowmede.Engine.Ui;

/// <summary>
/// Names the layouts below <c>assets/layouts</c> that a view is bound to, for a check that all its parts are there.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LayoutAttribute(params string[] names) : Attribute
{
    public IReadOnlyList<string> Names => names;

    public IEnumerable<string> Addresses => names.Select(name => $"layouts/{name}");
}
