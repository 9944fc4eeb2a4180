using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;
using Varrowmede.Util;

namespace Varrowmede.Battle.Effect;

/// <summary>Shows the effects of a battle. They live by its clock, and their nodes are used again.</summary>
public sealed class BattleEffectPlayer
{
    private const string Folder = "effects/";

    /// <summary>Toys don't bleed: they lose stuffing, and what is left of them lies there for a while.</summary>
    private const string Crumbs = "crumbs";
    private const string CrumbsHard = "crumbs_hard";
    private const string Remains = "remains";

    /// <summary>Lies where a shot in an arc will land, as wide as it hits.</summary>
    private const string FallRing = Folder + "target_ring";

    private readonly BattleScene battle;
    private readonly Stack<BattleEffect> effectPool = [];
    private readonly List<BattleEffect> playing = [];
    private readonly Dictionary<string, string> addresses = [];
    private readonly HitRow rowOfHits = new();

    internal BattleEffectPlayer(BattleScene battle)
    {
        this.battle = battle;
        battle.GetEventComp().Listen<BattleEvents.PlayerEnterGate>(ClearRoom);
    }

    internal float Now => battle.Time;

    /// <summary>The place of an object with the height of its head, its middle or its feet.</summary>
    public static Vector3 GetBtObjPosition(BattleObject obj, EffectPositionType type)
    {
        var place = obj.Position;
        return type switch
        {
            EffectPositionType.HEAD => place with { Y = obj.GetIdleHeadHeight() },
            EffectPositionType.BODY => place with { Y = obj.GetIdleHeadHeight() / 2 },
            _ => place,
        };
    }

    /// <summary>
    /// Shows an effect. Place it in the same breath: <c>Effect.LoadFx("heal").To(Owner, EffectRootType.ANCHOR,
    /// EffectPositionType.BODY).LifeTime(2)</c>. An empty name shows nothing.
    /// </summary>
    public FxEffect LoadFx(string name) => name == "" ? default : new FxEffect(this, Begin(AddressOf(name)));

    /// <summary>Marks a disc of ground that is hit after some seconds.</summary>
    public FxEffect WarnDisc(float radius, float seconds)
    {
        var effect = Begin("");
        effect.Mark.Disc(radius, seconds);
        return new FxEffect(this, effect).LifeTime(seconds);
    }

    /// <summary>Marks a strip that runs on from where it is put.</summary>
    public FxEffect WarnStrip(float width, float length, float seconds)
    {
        var effect = Begin("");
        effect.Mark.Strip(width, length, seconds);
        return new FxEffect(this, effect).LifeTime(seconds);
    }

    /// <summary>Marks a sector, so many degrees to each side of where it looks.</summary>
    public FxEffect WarnSector(float radius, float degrees, float seconds)
    {
        var effect = Begin("");
        effect.Mark.Sector(radius, degrees, seconds);
        return new FxEffect(this, effect).LifeTime(seconds);
    }

    /// <summary>Marks a sector, out to the walls, through which something will turn clockwise.</summary>
    public FxEffect WarnSweep(float degrees, float seconds)
    {
        var effect = Begin("");
        effect.Mark.Sweep(degrees, seconds);
        return new FxEffect(this, effect).LifeTime(seconds);
    }

    /// <summary>Whether somebody of this width stands on marked ground here.</summary>
    public bool IsMarked(Vector3 place, float radius) => playing.Exists(effect => effect.Mark.Covers(place, radius)
        || (effect.Address == FallRing && Vector3.Distance(effect.Node.WorldPosition, place) < effect.Node.Scale.X + radius));

    /// <summary>Shows that a weapon hit somebody, and how hard.</summary>
    public void Damage(IWeapon weapon, Creature victim, Vector3 hitPoint, Vector3 direction, bool critical)
    {
        var monster = (victim.Property as MonsterProperty)?.ConfigEntry;
        if (!victim.IsPlayer)
            victim.Animator.Flash();
        if (critical && victim.Camp != Camp.PLAYER)
            battle.Cameras.Shake();
        if (!victim.InAttacking)
            victim.Animator.Jolt(monster?.KnockbackType ?? KnockBackType.BackForward, direction);
        if (victim.BattleObjectState == BattleObject.State.HIDING)
            return;

        var isLast = victim.Life is { CurrentHp: < 1 };
        var isResting = victim.FxInCd(TempInfoKey.FX_CD_BLOOD_OR_BULLET_DIE) && !isLast;
        var place = victim.Position with { Y = hitPoint.Y };
        KAudio.Instance.PlaySound(monster?.HitSound ?? "", rise: rowOfHits.Count(Now));
        if (!isResting)
        {
            var (hit, kill) = weapon.HitFx;
            LoadFx(isLast ? kill : hit).To(place).Toward(direction).Scale(ScaleOf(monster?.HitEffectZoomScale));
        }

        if (victim.Property!.CanBleed)
            Bleed(victim, place, direction, ScaleOf(monster?.BloodEffectZoomScale));

        void Bleed(Creature toy, Vector3 from, Vector3 way, float scale)
        {
            if (!isResting)
                LoadFx(critical ? CrumbsHard : Crumbs).To(from).Toward(way).Scale(scale);
            if (isLast)
                LoadFx(Remains).To(toy.Position).Scale(scale).MarkClearOnSceneClear();
        }
    }

    /// <summary>Where an effect lies; the text is made once.</summary>
    internal string AddressOf(string name) =>
        addresses.TryGetValue(name, out var address) ? address : addresses[name] = Folder + name;

    internal void Update()
    {
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var effect = playing[i];
            if (!effect.IsStarted && Now >= effect.StartTime && effect.Address != "")
            {
                effect.IsStarted = true;
                effect.View.Play(effect.Address);
            }

            if (Now >= effect.RemoveTime || (effect.IsStarted && effect.View.IsOver))
                Remove(effect);
        }
    }

    /// <summary>Ends everything that an object carries.</summary>
    internal void RemoveFrom(BattleObject carrier)
    {
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            if (playing[i].Carrier == carrier)
                Remove(playing[i]);
        }
    }

    internal void Drop(BattleEffect effect)
    {
        var place = effect.Node.WorldPosition;
        effect.Carrier = null;
        effect.Node.SetParent(battle.ObjectRoot);
        effect.Node.WorldPosition = place;
        effect.View.Stop();
    }

    internal void Remove(BattleEffect effect)
    {
        playing.Drop(effect);
        effect.Use++;
        (effect.Carrier, effect.IsStarted, effect.NeedClearOnSceneClear) = (null, false, false);
        effect.Mark.Disc(0);
        effect.Node.SetActive(false);
        effect.Node.SetParent(battle.ObjectRoot);
        (effect.Node.Position, effect.Node.Rotation, effect.Node.Scale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        effectPool.Push(effect);
    }

    private BattleEffect Begin(string address)
    {
        if (!effectPool.TryPop(out var effect))
            effect = new BattleEffect(battle.ObjectRoot);
        effect.Use++;
        effect.Address = address;
        var data = address == "" ? EffectData.None : battle.Host.Assets.Load<EffectData>(address) ?? EffectData.None;
        (effect.Audio.audioNames, effect.Audio.delay) = (data.AudioNames, data.Delay);
        effect.Node.SetActive(true);
        effect.View.Enabled = address != "";
        effect.StartTime = Now;
        effect.RemoveTime = float.MaxValue;
        playing.Add(effect);
        return effect;
    }

    /// <summary>Tables say nothing with a 0.</summary>
    private static float ScaleOf(float? factor) => factor is > 0 and var scale ? scale : 1;

    private void ClearRoom()
    {
        for (var i = playing.Count - 1; i >= 0; i--)
        {
            if (playing[i].NeedClearOnSceneClear)
                Remove(playing[i]);
        }
    }
}
