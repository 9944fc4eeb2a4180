namespace Varrowmede.Engine;

/// <summary>A mistake in a content file. Its message is one sentence with file, line and mistake.</summary>
public sealed class ContentException(string file, int line, string mistake)
    : Exception(line > 0 ? $"{file}({line}): {mistake}" : $"{file}: {mistake}");
