using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Util;

/// <summary>Gives the toggle of its node a sound; the usual click where none is named.</summary>
public sealed class KTogSound : Component
{
    public string onSound { get; set; } = "";

    public string offSound { get; set; } = "";

    protected override void OnStart() => Node.Get<Toggle>()?.Changed.Add(isOn =>
    {
        var sound = isOn ? onSound : offSound;
        if (string.IsNullOrWhiteSpace(sound))
            KAudio.Instance.PlayButtonSound();
        else
            KAudio.Instance.PlaySound(sound);
    });
}
