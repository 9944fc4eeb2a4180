using System.Runtime.InteropServices;
using Raylib_cs;
using Varrowmede.Engine.Sound;

namespace Varrowmede.Engine.Raylib;

/// <summary>Plays a host's sounds on the computer's device. Where there is none, everything goes on in silence.</summary>
internal sealed unsafe class SoundOutput : IDisposable
{
    private const int Channels = 2;

    /// <summary>Change of the loudness from one sample to the next: a third of a second from nothing to all.</summary>
    private const float Swell = 3f / (SoundClip.Rate * Channels);

    private readonly Host host;
    private readonly PulseOutput? server;

    // held here, since the device calls it for as long as the stream lives
    private readonly Fill fill;
    private readonly AudioStream stream;
    private readonly bool isOpen;
    private float loudness;

    public SoundOutput(Host host)
    {
        this.host = host;
        fill = (samples, frames) => Give(new Span<float>(samples, (int)frames * Channels));
        server = PulseOutput.Open(samples => Give(samples));
        if (server == null)
        {
            InitAudioDevice();
            isOpen = IsAudioDeviceReady();
            if (!isOpen)
            {
                host.Log.Info("sound", "There is no sound device.");
                return;
            }

            stream = LoadAudioStream(SoundClip.Rate, sampleSize: 32, Channels);
            SetAudioStreamCallback(
                stream, (delegate* unmanaged[Cdecl]<void*, uint, void>)Marshal.GetFunctionPointerForDelegate(fill));
            PlayAudioStream(stream);
        }

        host.Sounds.Open();
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate void Fill(float* samples, uint frames);

    /// <summary>Of everything together, from 0 to 1. It swells and fades.</summary>
    public float Loudness { get; set; } = 1;

    public void Dispose()
    {
        server?.Dispose();
        if (isOpen)
        {
            UnloadAudioStream(stream);
            CloseAudioDevice();
        }

        GC.KeepAlive(fill);
    }

    private void Give(Span<float> output)
    {
        host.Sounds.Fill(output);
        foreach (ref var sample in output)
            sample *= loudness += Math.Clamp(Loudness - loudness, -Swell, Swell);
    }
}
