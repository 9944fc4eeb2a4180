namespace Varrowmede.Engine.Scene;

/// <summary>All effects of a host by address. One that is missing or broken is reported once and shows nothing.</summary>
public sealed class EffectLibrary
{
    private readonly AssetStore assets = Host.Current.Assets;

    public EffectLibrary() => assets.AddLoader("effects/", file => file.Json<EffectData>());

    public EffectData Load(string address) => assets.Load<EffectData>(address) ?? EffectData.None;
}
