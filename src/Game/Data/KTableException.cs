namespace Varrowmede.Data;

/// <summary>A mistake in a table that its reader can't go on with.</summary>
public sealed class KTableException(string message) : IOException(message);
