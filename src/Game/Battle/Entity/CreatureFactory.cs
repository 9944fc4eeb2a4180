using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Pools;

namespace Varrowmede.Battle.Entity;

/// <summary>Makes figures for the battle. One kind of node serves them all, so whoever fell lends his to the next.</summary>
public static class CreatureFactory
{
    private const string Folder = "models/";

    private static readonly Template Figure = new("creature", parent => new Node("creature", parent));

    /// <summary>A figure with the model of that name, still below the pool. A missing model shows as a lost parcel.</summary>
    public static CreatureView Create(string model, GameObjPool pool, string? weapon = null)
    {
        var view = pool.Fetch<CreatureView>(Figure);
        view.Node.Name = model;
        view.Show(Folder + model, weapon == null ? null : Folder + weapon);
        return view;
    }

    /// <summary>The hero as he is dressed, with his weapon in his hands.</summary>
    public static CreatureView Create(IHeroDataSource source, GameObjPool pool) =>
        Create(ModelOf(source), pool, WeaponOf(source)?.Model);

    /// <summary>The name of the hero's model as he is dressed.</summary>
    public static string ModelOf(IHeroDataSource source) => FigureOf(source)[Folder.Length..];

    /// <summary>
    /// The address of a hero's figure. What he wears over it may have one of its own: <c>hero_oilskin</c> is Marlo in the
    /// coat whose row names the model <c>oilskin</c>.
    /// </summary>
    public static string FigureOf(IHeroDataSource source)
    {
        var hero = KTableManager.GetHeroByID(source.HeroId)
            ?? throw new InvalidOperationException($"there is no hero {source.HeroId}.");
        var coat = source.GetEquipments().TryGetValue(EquipmentPos.ARMOR, out var item)
            ? KTableUtil.GetEquipmentByItemId(item.ItemId)?.Model : null;
        var dressed = $"{Folder}{hero.Model}_{coat}";
        return !string.IsNullOrEmpty(coat) && Host.Current.Assets.Exists(dressed) ? dressed : Folder + hero.Model;
    }

    /// <summary>Puts the weapon that its owner has now into a figure's hands.</summary>
    public static void ChangeWeapon(CreatureView view, IHeroDataSource source)
    {
        view.Model.Hold(WeaponOf(source) is { } weapon ? Folder + weapon.Model : null);
        view.Animator.ReloadConfig();
    }

    private static KTableWeaponType.Entry? WeaponOf(IHeroDataSource source) =>
        source.GetEquipments().TryGetValue(EquipmentPos.WEAPON, out var item) ? KTableUtil.GetWeaponByItemId(item.ItemId) : null;
}
