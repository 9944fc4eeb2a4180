namespace Varrowmede.Engine.Models;

/// <summary>
/// All models of a host by address. One that is missing or broken is reported once and shown as a lost parcel.
/// </summary>
public sealed class ModelLibrary
{
    private const string LostParcel = """
        <model height="1" radius="0.4" line="0.04">
          <part shape="box" size="0.8 0.8 0.8" at="0 0.4 0" round="0.08" colour="#FF3D8A" low="#8C1844"/>
          <part shape="capsule" size="0.2 0.6 0.2" at="0 1.4 0" colour="#FFFFFF" glow="1"/>
          <part shape="ball" size="0.2 0.2 0.2" at="0 0.94 0" colour="#FFFFFF" glow="1"/>
        </model>
        """;

    private readonly Dictionary<(string Address, string? Held), ModelData> models = [];
    private readonly AssetStore assets = Host.Current.Assets;

    /// <summary>A model is there that was not before, and will soon be seen.</summary>
    public event Action<ModelData>? Added;

    /// <summary>All models are forgotten, and with them whatever was made of them.</summary>
    public event Action? Emptied;

    public ModelLibrary()
    {
        assets.Changed += Forget;
        assets.Freed += Forget;
    }

    /// <summary>The model behind an address, with another one in its hands if wanted.</summary>
    public ModelData Load(string address, string? held = null)
    {
        if (models.TryGetValue((address, held), out var known))
            return known;

        var file = FileOf(address);
        var shared = file.SharedClips == "" ? [] : FileOf(file.SharedClips).Clips;
        var model = new ModelData(file, held == null ? null : FileOf(held), shared);
        models[(address, held)] = model;
        Added?.Invoke(model);
        return model;
    }

    private void Forget(string address)
    {
        if (models.Count == 0 || !address.StartsWith("models/", StringComparison.Ordinal))
            return;

        models.Clear();
        Emptied?.Invoke();
    }

    private ModelFile FileOf(string address)
    {
        var file = assets.Load<ModelFile>(address) ?? ModelReader.Read(new AssetFile(address, LostParcel));
        if (file.Over == "")
            return file;

        var below = FileOf(file.Over);
        return below with { Address = address, Parts = [.. below.Parts.Select(part => Dress(part, file.Parts))] };
    }

    /// <summary>A part takes the colours of the clothes that have its name, and what is sewn to them.</summary>
    private static Part Dress(Part part, IReadOnlyList<Part> clothes)
    {
        var worn = clothes.FirstOrDefault(piece => piece.Name != "" && piece.Name == part.Name);
        return part with
        {
            Colour = worn?.Colour ?? part.Colour,
            Low = worn?.Low ?? part.Low,
            Children = [.. part.Children.Select(child => Dress(child, clothes)), .. worn?.Children ?? []],
        };
    }
}
