using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>A player asks for what he has no right to, or what makes no sense. Nothing of his request stays.</summary>
internal sealed class DeniedException(ErrorCode code) : Exception(code.ToString())
{
    public ErrorCode Code => code;

    public static void Unless(bool isFine, ErrorCode code)
    {
        if (!isFine)
            throw new DeniedException(code);
    }
}
