using System.Runtime.InteropServices;
using Varrowmede.Engine.Sound;

namespace Varrowmede.Engine.Raylib;

/// <summary>
/// Plays through the sound server that most Linux desktops have, and goes on when that has been restarted: the window
/// library's own way is silent from then on.
/// </summary>
internal sealed partial class PulseOutput : IDisposable
{
    private const string Library = "libpulse-simple.so.0";
    private const int Channels = 2;
    private const int ToPlay = 1;

    /// <summary>Frames that are asked for at once, and how many such pieces wait at the server: 50 ms.</summary>
    private const int Piece = SoundClip.Rate / 100;
    private const int Waiting = 5;

    /// <summary>A server that takes longer to answer is not waited for: the game opens, and is heard when it does.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    private readonly Action<float[]> fill;
    private readonly Thread player;
    private readonly TaskCompletionSource<bool> answer = new();
    private nint stream;
    private volatile bool isEnding;

    private PulseOutput(Action<float[]> fill)
    {
        this.fill = fill;
        player = new Thread(Play) { IsBackground = true, Name = "sound", Priority = ThreadPriority.AboveNormal };
        player.Start();
    }

    /// <summary>Null: there is no such server.</summary>
    /// <param name="fill">Writes the next samples, left and right by turns. Called on a thread of its own.</param>
    public static PulseOutput? Open(Action<float[]> fill)
    {
        if (!OperatingSystem.IsLinux() || !NativeLibrary.TryLoad(Library, out _))
            return null;

        var output = new PulseOutput(fill);
        if (!output.answer.Task.Wait(Patience) || output.answer.Task.Result)
            return output;

        output.Dispose();
        return null;
    }

    public void Dispose()
    {
        isEnding = true;
        // a server that hangs must not hold the game
        player.Join(TimeSpan.FromSeconds(1));
    }

    private static nint Connect()
    {
        const int Frame = Channels * sizeof(float);
        var format = new Format { Kind = Format.Float, Rate = SoundClip.Rate, Channels = Channels };
        var buffer = new Buffer
        {
            Longest = uint.MaxValue,
            Wanted = Waiting * Piece * Frame,
            Start = uint.MaxValue,
            Least = Piece * Frame,
            Recorded = uint.MaxValue,
        };
        return New(null, "Varrowmede", ToPlay, null, "Varrowmede", format, 0, buffer, out _);
    }

    private void Play()
    {
        stream = Connect();
        answer.SetResult(stream != 0);
        var samples = new float[Piece * Channels];
        for (var missed = 0; !isEnding;)
        {
            fill(samples);
            if (stream != 0 && Write(stream, samples, (nuint)(samples.Length * sizeof(float)), out _) >= 0)
                continue;

            // time goes on without a server, so that what nobody has heard is over when it comes back
            Leave();
            Thread.Sleep(10);
            if (++missed % 100 == 0)
                stream = Connect();
        }

        Leave();
    }

    private void Leave()
    {
        if (stream != 0)
            Free(stream);
        stream = 0;
    }

    [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint New(
        string? server, string program, int direction, string? device, string name, in Format format, nint places,
        in Buffer buffer, out int error);

    [LibraryImport(Library, EntryPoint = "pa_simple_write")]
    private static partial int Write(nint stream, float[] samples, nuint bytes, out int error);

    [LibraryImport(Library, EntryPoint = "pa_simple_free")]
    private static partial void Free(nint stream);

    private struct Format
    {
        public const int Float = 5;

        public int Kind;
        public uint Rate;
        public byte Channels;
    }

    /// <summary>Bytes; the largest number leaves it to the server.</summary>
    private struct Buffer
    {
        public uint Longest, Wanted, Start, Least, Recorded;
    }
}
