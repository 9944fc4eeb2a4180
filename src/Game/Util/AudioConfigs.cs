namespace Varrowmede.Util;

/// <summary>Sounds of one moment of an attack, of which one is played.</summary>
public sealed record AudioConfigs(string[] AudioNames);
