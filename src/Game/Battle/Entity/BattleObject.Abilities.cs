using Varrowmede.Ability;

namespace Varrowmede.Battle.Entity;

/// <content>What it can do.</content>
public partial class BattleObject
{
    private readonly List<AbilityBase> abilities = [];
    private List<AbilityBase> willAdd = [];
    private List<AbilityBase> starting = [];
    private bool inUpdate;

    /// <summary>Its health, if it has any.</summary>
    public Life? Life { get; private set; }

    /// <summary>What decides for it, if anything does.</summary>
    public SoulBase? Soul { get; private set; }

    /// <summary>Gives it an ability, which can be found at once and starts with the object's next turn.</summary>
    public T AddAbility<T>(T ability)
        where T : AbilityBase
    {
        ability.Bind(this);
        if (ability is Life life)
            Life = life;
        if (ability is SoulBase soul)
            Soul = soul;
        willAdd.Add(ability);
        return ability;
    }

    public T AddAbility<T>()
        where T : AbilityBase, new() => AddAbility(new T());

    public T? GetAbility<T>()
        where T : class
    {
        foreach (var ability in abilities)
        {
            if (ability is T found)
                return found;
        }

        foreach (var ability in willAdd)
        {
            if (ability is T found)
                return found;
        }

        return null;
    }

    /// <summary>All abilities of a kind in a new list, the oldest first.</summary>
    public List<T> GetAbilities<T>()
        where T : class => [.. abilities.Concat(willAdd).OfType<T>()];

    public T GetOrAddAbility<T>()
        where T : AbilityBase, new() => GetAbility<T>() ?? AddAbility<T>();

    public T AddOrActiveAbility<T>()
        where T : AbilityBase, new()
    {
        if (GetAbility<T>() is not { } known)
            return AddAbility<T>();

        known.Active = true;
        return known;
    }

    /// <summary>Whether nothing that it does right now keeps it from being pushed.</summary>
    protected bool MayBePushed()
    {
        foreach (var ability in abilities)
        {
            if (ability.Active && !ability.CanKnockback)
                return false;
        }

        return true;
    }

    private void UpdateAbilities()
    {
        if (IsDizzy)
            return;

        inUpdate = true;
        try
        {
            StartAbilities();
            for (var i = 0; i < abilities.Count; i++)
                abilities[i].Update();
        }
        finally
        {
            EndUpdate();
        }
    }

    private void FixedUpdateAbilities()
    {
        if (IsDizzy)
            return;

        inUpdate = true;
        try
        {
            for (var i = 0; i < abilities.Count; i++)
                abilities[i].FixedUpdate();
        }
        finally
        {
            EndUpdate();
        }
    }

    /// <summary>All new ones start before any of them goes on; what they add themselves waits for the next turn.</summary>
    private void StartAbilities()
    {
        if (willAdd.Count == 0)
            return;

        starting.Clear();
        (starting, willAdd) = (willAdd, starting);
        abilities.AddRange(starting);
        foreach (var ability in starting)
            ability.Begin();
        foreach (var ability in starting)
            ability.StartFinished();
    }

    private void EndUpdate()
    {
        inUpdate = false;
        if (BattleObjectState == State.DEAD)
            DestroyAllAbility();
    }

    private void DestroyAllAbility()
    {
        // a fallen hero needs them again when he gets up
        if (Battle.Player == this && Battle.PlayerDead)
            return;

        foreach (var ability in abilities)
            ability.DestroyAbility();
        abilities.Clear();
        foreach (var ability in willAdd)
            ability.DestroyAbility();
        willAdd.Clear();
    }
}
