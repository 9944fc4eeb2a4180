/*
 * Checks over a real local connection how the socket client splits a stream into messages, and how
 * KByteBuffer lays out its values.
 */
using System.Net;
using System.Net.Sockets;
using Varrowmede.Net.Sockets;

namespace Varrowmede.Game.Tests.Net;

public sealed class SocketTests : HostTest
{
    [Fact]
    public void Messages_arrive_whole_however_the_line_cuts_them()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        var (got, ended) = (new List<string>(), false);
        using var client = new KSocketClient(() => { }, () => ended = true, bytes => got.Add(Convert.ToHexString(bytes)));
        var line = client.ConnectServer("127.0.0.1", ((IPEndPoint)server.LocalEndpoint).Port);
        using (var peer = server.AcceptTcpClient())
        {
            // Each message follows its length in two bytes, low byte first. The pieces join to
            // 0200 AABB, 0100 CC, 0000 and a lone 03, which never becomes a message. The empty one
            // causes the space at the end of the expected text.
            foreach (var piece in (string[])["0200", "AABB0100", "CC0000", "03"])
            {
                peer.GetStream().Write(Convert.FromHexString(piece));
                // Gives each piece time to arrive by itself.
                Thread.Sleep(10);
            }
        }

        Assert.True(SpinWait.SpinUntil(() => line.IsCompleted, TimeSpan.FromSeconds(10)));
        Assert.Equal((true, "AABB CC "), (ended, string.Join(' ', got)));
    }

    [Fact]
    public void A_buffer_reads_what_was_written()
    {
        using var written = new KByteBuffer();
        written.WriteFloat(1);
        written.WriteInt(1);
        written.WriteString("abc");
        written.WriteDouble(-2.5);
        // The float has its high byte first, the int and the string's length their low byte.
        Assert.StartsWith("3F80000001000000" + "0300616263", Convert.ToHexString(written.ToBytes()), StringComparison.Ordinal);

        using var read = new KByteBuffer(written.ToBytes());
        Assert.Equal((1f, 1, "abc", -2.5), (read.ReadFloat(), read.ReadInt(), read.ReadString(), read.ReadDouble()));
    }
}
