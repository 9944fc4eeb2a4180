using System.Net.Sockets;
using Varrowmede.Engine;

namespace Varrowmede.Net.Sockets;

/// <summary>
/// A line on which messages arrive whole, each behind its length in 16 bits. What is sent goes out as it is. The callbacks come
/// on any thread.
/// </summary>
public sealed class KSocketClient(Action connected, Action disconnected, Action<byte[]> received) : IDisposable
{
    private const int TimeOut = 1000;

    private readonly Log log = Host.Current.Log;
    private TcpClient? client;

    public bool IsConnected => client is { Connected: true };

    /// <summary>Connects and listens until the line ends. Answers when that has happened.</summary>
    public async Task ConnectServer(string host, int port)
    {
        using var made = client = new TcpClient { SendTimeout = TimeOut, ReceiveTimeout = TimeOut, NoDelay = true };
        var wasConnected = false;
        try
        {
            await made.ConnectAsync(host, port).ConfigureAwait(false);
            wasConnected = true;
            connected();
            await Listen(made.GetStream()).ConfigureAwait(false);
        }
        catch (Exception error) when (error is SocketException or IOException or ObjectDisposedException)
        {
            log.Warn("network", error.Message);
        }

        if (wasConnected)
            disconnected();
    }

    public void SendMessage(KByteBuffer message)
    {
        using (message)
            WriteMessage(message.ToBytes());
    }

    public void WriteMessage(byte[] bytes)
    {
        if (IsConnected)
            client!.GetStream().Write(bytes);
        else
            log.Error("network", "network: WriteMessage client not connected");
    }

    public void Dispose() => client?.Dispose();

    private async Task Listen(NetworkStream stream)
    {
        var length = new byte[sizeof(ushort)];
        while (await stream.ReadAtLeastAsync(length, length.Length, throwOnEndOfStream: false).ConfigureAwait(false) == length.Length)
        {
            var message = new byte[BitConverter.ToUInt16(length)];
            await stream.ReadExactlyAsync(message).ConfigureAwait(false);
            received(message);
        }
    }
}
