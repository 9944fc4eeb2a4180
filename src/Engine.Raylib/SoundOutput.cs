using System.Runtime.InteropServices;
using Raylib_cs;
using Varrowmede.Engine.Sound;

namespace Varrowmede.Engine.Raylib;

/// <summary>Plays a host's sounds on the computer's device. Where there is none, everything goes on in silence.</summary>
internal sealed unsafe class SoundOutput : IDisposable
{
    private const int Channels = 2;

    // held here, since the device calls it for as long as the stream lives
    private readonly Fill fill;
    private readonly AudioStream stream;
    private readonly bool isOpen;

    public SoundOutput(Host host)
    {
        fill = (samples, frames) => host.Sounds.Fill(new Span<float>(samples, (int)frames * Channels));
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
        host.Sounds.Open();
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate void Fill(float* samples, uint frames);

    public void Dispose()
    {
        if (isOpen)
        {
            UnloadAudioStream(stream);
            CloseAudioDevice();
        }

        GC.KeepAlive(fill);
    }
}
