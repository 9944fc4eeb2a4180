/*
 * Lets the version notices of two different replies be read through one interface. Each reply
 * derives IsForceUpdate from its own UpdateType: MustUpdate alone gives true, and any other value
 * gives false.
 */
namespace Varrowmede.Protocol.Api;

/// <summary>The notice of a newer version, as the update dialog shows it.</summary>
public interface IVersionUpdateInfo
{
    string VersionUpdateTitle { get; }

    string VersionUpdateContent { get; }

    bool IsForceUpdate { get; }
}

public sealed partial class CheckVersionUpdateReply : IVersionUpdateInfo
{
    public bool IsForceUpdate => UpdateType == UpdateType.MustUpdate;
}

public sealed partial class LoginReplyV2
{
    public static partial class Types
    {
        public sealed partial class CheckVersionUpdate : IVersionUpdateInfo
        {
            public bool IsForceUpdate => UpdateType == UpdateType.MustUpdate;
        }
    }
}
