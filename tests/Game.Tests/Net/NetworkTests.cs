/*
 * Tests single requests of Network without a server: Connect puts a handler in place of the line
 * that records what is sent and gives a fixed reply, and Ask sends a message and ticks the host
 * until the answer is there. Covered are the checksums in both directions, the bearer token, what
 * may be logged, and which addresses are spoken to.
 */
using System.Security.Cryptography;
using System.Text;
using Varrowmede.Net;
using Varrowmede.Protocol.Api;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Net;

public sealed class NetworkTests : HostTest
{
    private const string Key = "abcdefghijkl12";
    private const string Reply = """{"errCode":"OK"}""";

    private readonly List<HttpRequestMessage> sent = [];

    [Theory]
    [InlineData(null, null, HttpRequest.USER_ERR_CODE_OK)]
    [InlineData("checksumflag", "right", HttpRequest.USER_ERR_CODE_OK)]
    [InlineData("checksumflag", "RIGHT", HttpRequest.USER_ERR_CODE_CHECK_SUM)]
    [InlineData("checksumflag", "wrong", HttpRequest.USER_ERR_CODE_CHECK_SUM)]
    public void Bodies_are_checked_by_their_sums(string? header, string? value, int code)
    {
        var sum = Sum(Reply);
        // Replace minds upper and lower case, so "RIGHT" becomes the correct sum in capitals,
        // which must be refused, while "wrong" stays as it is. Null sends no header, and that is
        // accepted.
        Connect("http://127.0.0.1", header, value?.Replace("right", sum).Replace("RIGHT", sum.ToUpperInvariant()));
        Network.SessionToken = "secret";
        var (_, request) = Ask(new ReadMailRequest { MailIds = { "a" } });
        Assert.Equal(code, request.UserErrCode);

        var message = Assert.Single(sent);
        // The sum covers the exact text of the body, blanks included, so a change in how messages
        // are formatted breaks it.
        Assert.Equal(Sum("""{ "mailIds": [ "a" ] }"""), message.Headers.GetValues("checksumflag").Single());
        Assert.Equal("bearer secret", message.Headers.Authorization!.ToString());
        Assert.DoesNotContain(Log, line => line.Contains("secret") || line.Contains("mailIds"));
    }

    [Theory]
    [InlineData("http://example.org")]
    [InlineData("https://no address")]
    public void Other_machines_are_never_spoken_to_in_the_clear(string address)
    {
        Connect(address);
        Assert.Equal(HttpRequest.USER_ERR_CODE_NETWORK, Ask(new GetNewMailRequest()).Request.UserErrCode);
        Assert.Empty(sent);

        Connect("https://example.org");
        Assert.NotNull(Ask(new GetNewMailRequest()).Reply);
        // One line from the refused request and one from the answered one: a missing token is
        // logged but doesn't stop a request.
        Assert.Equal(2, Log.Count(line => line == "session token is null"));
    }

    /// <summary>
    /// The key is appended to the body before hashing, and the hex digits are in small letters.
    /// </summary>
    private static string Sum(string body) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(body + Key)));

    private void Connect(string server, string? header = null, string? value = null)
    {
        Host.SetService(new BuildSettings { GameServer = server, SigningKey = Key });
        Host.SetService(new Connection(new Answering(message =>
        {
            sent.Add(message);
            var response = new HttpResponseMessage { Content = new StringContent(Reply), RequestMessage = message };
            if (header != null)
                response.Headers.Add(header, value);
            return response;
        })));
    }

    private (CommonReply? Reply, HttpRequest Request) Ask(Google.Protobuf.IMessage message)
    {
        var answer = Network.DoRequest<CommonReply>(message);
        // The request moves on through the host's ticks, so Result is read only once it is
        // complete; blocking on it earlier would stop the ticks.
        while (!answer.IsCompleted)
            Host.Tick();
        return answer.Result;
    }

    private sealed class Answering(Func<HttpRequestMessage, HttpResponseMessage> answer) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation) =>
            Task.FromResult(answer(request));
    }
}
