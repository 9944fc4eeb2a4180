namespace Varrowmede.Util;

/// <summary>How the program introduces itself to servers.</summary>
public sealed record ProjectInfo(
    string PackageName,
    string ProjectId,
    string AccountServer,
    string Version,
    string Env,
    string MD5SigingKey,
    int VersionCode);
