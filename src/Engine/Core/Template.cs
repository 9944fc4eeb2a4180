namespace Varrowmede.Engine;

/// <summary>Makes any number of equal nodes, each with everything below it: rows of a list, effects, loot.</summary>
public sealed class Template(string name, Func<Node, Node> build)
{
    public string Name { get; } = name;

    /// <summary>Builds one more under a parent.</summary>
    public Node Build(Node parent)
    {
        var node = build(parent);
        node.Template = this;
        return node;
    }
}
