using Google.Protobuf;
using Microsoft.AspNetCore.Http;
using Varrowmede.Protocol;
using Varrowmede.Protocol.Api;
using Varrowmede.Server.Guilds;

namespace Varrowmede.Server;

/// <summary>Finds the work behind a request's path and runs it as one transaction.</summary>
internal sealed class Routes(Database database, Accounts accounts)
{
    /// <summary>Each reads a body, and answers what is to be done for the holder of a token.</summary>
    private readonly Dictionary<string, Func<string, Func<string, string>>> works = [];
    private readonly HashSet<string> longWorks = [];

    public bool Knows(string path) => works.ContainsKey(path);

    /// <summary>A request that anybody may make.</summary>
    public void Add<TRequest, TReply>(Func<TRequest, TReply> work)
        where TRequest : IMessage, new()
        where TReply : IMessage =>
        works[RequestPath.Of<TRequest>()] = body =>
        {
            var request = Read<TRequest>(body);
            return _ => KProto.Format(work(request));
        };

    /// <summary>The same for work that takes so long that others are served meanwhile. It makes its own transactions.</summary>
    public void AddLong<TRequest, TReply>(Func<TRequest, TReply> work)
        where TRequest : IMessage, new()
        where TReply : IMessage
    {
        Add(work);
        longWorks.Add(RequestPath.Of<TRequest>());
    }

    /// <summary>A request of a player, who is known by his token and never by what the body says.</summary>
    public void Add<TRequest, TReply>(Func<Session, TRequest, TReply> work)
        where TRequest : IMessage, new()
        where TReply : IMessage, new() =>
        works[RequestPath.Of<TRequest>()] = body =>
        {
            var request = Read<TRequest>(body);
            return token => accounts.Enter(token) switch
            {
                null => Refuse<TReply>(ErrorCode.InvalidToken),

                // somebody has logged in since and plays on from what was stored then
                { IsOvertaken: true } => Refuse<TReply>(ErrorCode.SaveVerionConflict),
                var session => KProto.Format(work(session, request)),
            };
        };

    /// <summary>A request without a schema.</summary>
    public void Add(string path, Func<string> reply) => works[path] = _ => _ => reply();

    /// <summary>A player's request without a schema. Who is nobody has nothing to ask for.</summary>
    public void Add(string path, Action<Session> work) => works[path] = _ => token =>
    {
        if (accounts.Enter(token) is { } session)
            work(session);
        return KProto.Format(new CommonReply { ErrCode = ErrorCode.Ok });
    };

    /// <summary>A request that its sender has given up must not change anything any more.</summary>
    public string Answer(string path, string token, string body, CancellationToken abandoned)
    {
        // a long body must not let everybody else wait while it is read
        var read = works[path](body);
        if (longWorks.Contains(path))
            return read(token);

        try
        {
            return database.Run(() =>
            {
                abandoned.ThrowIfCancellationRequested();

                // a second try begins with what was sent: the first one may have changed its request
                var work = read ?? works[path](body);
                read = null;
                return work(token);
            });
        }
        catch (DeniedException denial)
        {
            return KProto.Format(new CommonReply { ErrCode = denial.Code });
        }
    }

    /// <summary>A reply that has no place for a code would read as a success.</summary>
    private static string Refuse<TReply>(ErrorCode code)
        where TReply : IMessage, new() => new TReply().Descriptor.FindFieldByName("err_code") != null
        ? KProto.Format(new CommonReply { ErrCode = code })
        : throw new RefusedException(StatusCodes.Status401Unauthorized, $"the token opens nothing: {code}.");

    private static T Read<T>(string body)
        where T : IMessage, new()
    {
        try
        {
            return body.Length == 0 ? new T() : KProto.Parse<T>(body);
        }
        catch (Exception error) when (error is IOException or FormatException or ArgumentException)
        {
            throw new RefusedException(StatusCodes.Status400BadRequest, $"the body is no {typeof(T).Name}: {error.Message}");
        }
    }
}
