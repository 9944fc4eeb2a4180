using Google.Protobuf;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server.Guilds;

/// <summary>The requests of players about guilds, no more of each than a player can make.</summary>
internal sealed class GuildRoutes(Routes routes, Pace pace)
{
    public void Add<TRequest, TReply>(Func<string, TRequest, TReply> work)
        where TRequest : IMessage, new()
        where TReply : IMessage, new() => routes.Add<TRequest, TReply>((session, request) =>
        {
            DeniedException.Unless(pace.Allows(session.AccountId), ErrorCode.TryAgain);
            return work(session.AccountId, request);
        });
}
