namespace Varrowmede.Engine.Scene;

/// <summary>All effects of a host by address. A broken file is reported once and shows nothing.</summary>
public sealed class EffectLibrary
{
    private readonly Dictionary<string, EffectData> effects = [];
    private readonly Host host = Host.Current;

    public EffectData Load(string address)
    {
        if (effects.TryGetValue(address, out var known))
            return known;

        try
        {
            return effects[address] = JsonContent.Read<EffectData>(host.Assets, address);
        }
        catch (ContentException error)
        {
            host.Log.Error("effects", error.Message);
            return effects[address] = EffectData.None;
        }
    }

    /// <summary>Drops what was read, so that edited files show.</summary>
    public void Forget() => effects.Clear();
}
