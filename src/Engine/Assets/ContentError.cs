namespace Varrowmede.Engine;

/// <summary>A mistake in a content file. Lines and columns count from 1; 0 stands for the whole file or line.</summary>
public readonly record struct ContentError(string File, int Line, int Column, string Mistake)
{
    public override string ToString() => (Line, Column) switch
    {
        (0, _) => $"{File}: {Mistake}",
        (_, 0) => $"{File}({Line}): {Mistake}",
        _ => $"{File}({Line},{Column}): {Mistake}",
    };
}
