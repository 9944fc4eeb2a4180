using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Util;

namespace Varrowmede.Battle.Effect;

/// <summary>
/// A handle of an effect that is seen in the battle. When the effect is over, or when there never was one, everything
/// asked of it does nothing.
/// </summary>
public readonly struct FxEffect
{
    private readonly BattleEffectPlayer? player;
    private readonly BattleEffect? effect;
    private readonly int use;

    internal FxEffect(BattleEffectPlayer player, BattleEffect effect) =>
        (this.player, this.effect, use) = (player, effect, effect.Use);

    public bool IsAlive => effect != null && effect.Use == use;

    /// <summary>Puts it to a place in the room.</summary>
    public FxEffect To(Vector3 position)
    {
        if (IsAlive)
            effect!.Node.WorldPosition = position;
        return this;
    }

    /// <summary>Fixes it to an object, with which it ends.</summary>
    public FxEffect To(BattleObject obj, EffectRootType root, EffectPositionType position)
    {
        if (!IsAlive)
            return this;

        if (root != EffectRootType.GLOBAL)
        {
            effect!.Carrier = obj;
            effect.Node.SetParent(root == EffectRootType.SKIN ? obj.View.RotateRoot : obj.View.Root);
        }

        return To(BattleEffectPlayer.GetBtObjPosition(obj, position));
    }

    /// <summary>Turns it along a direction on the ground.</summary>
    public FxEffect Toward(Vector3 direction)
    {
        if (IsAlive)
            effect!.Node.WorldRotation = GameUtils.LookRotation(direction);
        return this;
    }

    public FxEffect Scale(float scale)
    {
        if (IsAlive)
            effect!.Node.Scale = new Vector3(scale);
        return this;
    }

    /// <summary>Draws a ray or a bolt out to a length.</summary>
    public FxEffect Stretch(float length)
    {
        if (IsAlive)
            effect!.Node.Scale = new Vector3(1, 1, length);
        return this;
    }

    /// <summary>Leaves it where it is: its carrier goes on without it, and it throws no more.</summary>
    public FxEffect Drop()
    {
        if (IsAlive)
            player!.Drop(effect!);
        return this;
    }

    /// <summary>Ends it after some seconds of the battle. Without this it plays as long as its file says.</summary>
    public FxEffect LifeTime(float seconds)
    {
        if (IsAlive)
            effect!.RemoveTime = player!.Now + seconds;
        return this;
    }

    /// <summary>Ends it with an object, if it lasts so long.</summary>
    public FxEffect EndWith(BattleObject obj)
    {
        if (IsAlive)
            effect!.Carrier = obj;
        return this;
    }

    /// <summary>Lets it begin later.</summary>
    public FxEffect DelayTime(float seconds)
    {
        if (IsAlive)
            effect!.StartTime = player!.Now + seconds;
        return this;
    }

    /// <summary>Ends it when the hero leaves the room.</summary>
    public FxEffect MarkClearOnSceneClear()
    {
        if (IsAlive)
            effect!.NeedClearOnSceneClear = true;
        return this;
    }

    /// <summary>Hides it, or shows it again.</summary>
    public void Show(bool visible)
    {
        if (IsAlive)
            effect!.Node.SetActive(visible);
    }

    public void Remove()
    {
        if (IsAlive)
            player!.Remove(effect!);
    }
}
