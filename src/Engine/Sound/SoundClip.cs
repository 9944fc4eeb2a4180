namespace Varrowmede.Engine.Sound;

/// <summary>Rendered sound: left and right samples by turns.</summary>
/// <param name="LoopStart">The frame at which a repetition begins.</param>
/// <param name="Bar">Frames of a bar of music.</param>
public sealed record SoundClip(short[] Samples, int LoopStart = 0, int Bar = 1)
{
    /// <summary>Frames a second.</summary>
    public const int Rate = 44100;

    /// <summary>Length in frames.</summary>
    public int Length => Samples.Length / 2;
}
