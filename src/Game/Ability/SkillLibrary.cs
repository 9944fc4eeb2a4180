using System.Globalization;
using Varrowmede.Engine;

namespace Varrowmede.Ability;

/// <summary>All skills by number, each read from its file in <c>assets/skills</c> when it is first asked for.</summary>
public sealed class SkillLibrary
{
    public const string Folder = "skills/";

    private readonly AssetStore assets = Host.Current.Assets;
    private readonly Dictionary<int, SkillConfig?> skills = [];

    public SkillLibrary()
    {
        assets.AddLoader(Folder, Read);
        assets.Changed += _ => skills.Clear();
        assets.Freed += _ => skills.Clear();
    }

    /// <summary>Reads a first skill on another thread. It is slow, because all kinds of skills are learned from it.</summary>
    public void Prepare()
    {
        if (assets.AddressesBelow(Folder).FirstOrDefault() is { } any)
            Task.Run(() => Read(assets.Open(any)));
    }

    public SkillConfig? Load(int id)
    {
        if (id == 0)
            return null;

        return skills.TryGetValue(id, out var known) ? known : skills[id] = assets.Load<SkillConfig>($"{Folder}{id}");
    }

    private static SkillConfig Read(AssetFile file)
    {
        if (!int.TryParse(file.Address[Folder.Length..], CultureInfo.InvariantCulture, out var id))
            throw file.Mistake("the file of a skill is named by its number.");
        var skill = file.Json<SkillConfig>() with { Id = id };
        return skill.Flaw is { } flaw ? throw file.Mistake(flaw) : skill;
    }
}
