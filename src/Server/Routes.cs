using Google.Protobuf;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;

namespace Varrowmede.Server;

/// <summary>Finds the work behind a request's path and runs it as one transaction.</summary>
internal sealed class Routes(Database database, Func<string, Session?> findSession)
{
    private readonly Dictionary<string, Func<string, string, string>> works = [];

    public bool Knows(string path) => works.ContainsKey(path);

    /// <summary>A request that anybody may make.</summary>
    public void Add<TRequest, TReply>(Func<TRequest, TReply> work)
        where TRequest : IMessage, new()
        where TReply : IMessage =>
        works[RequestPath.Of<TRequest>()] = (_, body) => KProto.Format(work(Read<TRequest>(body)));

    /// <summary>A request of a player, who is known by his token and never by what the body says.</summary>
    public void Add<TRequest, TReply>(Func<Session, TRequest, TReply> work)
        where TRequest : IMessage, new()
        where TReply : IMessage =>
        works[RequestPath.Of<TRequest>()] = (token, body) => findSession(token) is { } session
            ? KProto.Format(work(session, Read<TRequest>(body)))
            : KProto.Format(new CommonReply { ErrCode = ErrorCode.InvalidToken });

    /// <summary>A request without a schema.</summary>
    public void Add(string path, Func<string> reply) => works[path] = (_, _) => reply();

    /// <summary>A request that its sender has given up must not change anything any more.</summary>
    public string Answer(string path, string token, string body, CancellationToken abandoned) => database.Run(() =>
    {
        abandoned.ThrowIfCancellationRequested();
        return works[path](token, body);
    });

    private static T Read<T>(string body)
        where T : IMessage, new() => body.Length == 0 ? new T() : KProto.Parse<T>(body);
}
