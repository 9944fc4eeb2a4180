using System.Numerics;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Map;
using Varrowmede.Data;
using Varrowmede.Engine.Timing;
using Varrowmede.Util;

namespace Varrowmede.Battle.Scene;

/// <content>The waves in which monsters come.</content>
public abstract partial class BattleScene
{
    private float monsterCreationTimer;

    /// <summary>Number of the next wave; as many as the room has when all have come.</summary>
    public int CurrentMonsterLayer { get; protected set; }

    public bool IsMonstersClear => CurrentMonsterLayer == Map.MonsterLayerCount && monsters.Count == 0;

    /// <summary>Looks whether the next wave is due. The scene calls it ten times a second.</summary>
    public virtual void CheckMonsterCreation(KoraTimerRunner.ScheduleTimer timer)
    {
        if (CurrentMonsterLayer >= Map.MonsterLayerCount)
            return;

        var wave = Map.GetLayerInfo(CurrentMonsterLayer)!;
        switch (wave.Refresh)
        {
            case LayerInfo.RefreshType.TIMER when monsterCreationTimer < wave.Info && monsters.Count > 0:
                monsterCreationTimer += timer.Elapsed;
                Ui?.UpdateRefreshTime(wave.Info - monsterCreationTimer);
                return;
            case LayerInfo.RefreshType.TRIGGER_LINE when Player!.Position.Z <= wave.Info:
                if (Statistics.TotalGameTime >= KTableUtil.BattleConfig.MoveGuideTime)
                    Ui?.StartUpTips();
                return;
            case LayerInfo.RefreshType.TRIGGER_LINE:
                Ui?.EndUpTips();
                break;
        }

        monsterCreationTimer = 0;
        if (wave.Refresh is LayerInfo.RefreshType.TIMER or LayerInfo.RefreshType.TRIGGER_LINE)
            BattleGameData.UpdateDynd(DyndTiming.REFRESH);
        ToNextMonsterLayer(wave.Refresh);
    }

    public void ToNextMonsterLayer(LayerInfo.RefreshType type)
    {
        CreateMonsters(refresh: type is LayerInfo.RefreshType.TIMER or LayerInfo.RefreshType.TRIGGER_LINE);
        if (CurrentMonsterLayer < Map.MonsterLayerCount)
            CurrentMonsterLayer++;
        Ui?.UpdateMonsterLayer(CurrentMonsterLayer);

        // a last wave without anybody must not keep the room shut
        if (IsMonstersClear && !AllMonsterDied)
            OnAllMonsterDied();
    }

    /// <summary>Makes the monsters of the next wave.</summary>
    /// <param name="refresh">They come into a running fight: the ground opens for them first.</param>
    protected virtual void CreateMonsters(bool refresh)
    {
        var launchTime = refresh ? RefreshLaunchTime : BattleDefines.MONSTER_LAUNCH_TIME;
        var count = Map.CellsByColumn().Count(cell => CreateMonsterOf(cell, refresh, launchTime));
        if (count > 0)
            this.Delay(launchTime + 0.1f, () => GetEventComp().Send(BattleEvents.LayerMonstersRefresh.Create()));
    }

    private bool CreateMonsterOf(Cell cell, bool refresh, float launchTime)
    {
        var id = BattleGameData.GetMonster(cell, CurrentMonsterLayer);
        if (id == 0 || CreateMonster(cell, id) is not { } monster)
            return false;

        GetEventComp().Send(BattleEvents.OnMonsterCreated.Create(monster));
        monster.LaunchTime = launchTime;
        monster.Drops = BattleGameData.GetMonsterDrop(cell, CurrentMonsterLayer);
        if (refresh)
        {
            monster.MoveTo(FindHole(monster));
            monster.PlayDummyCreateAnim(launchTime);
            Effect.LoadFx("spawn_late").To(monster.Position).LifeTime(3.5f);
        }

        return true;
    }

    /// <summary>The ground never opens at the hero's feet, but as near to the monster's place as he leaves room for it.</summary>
    private Vector3 FindHole(Creature monster)
    {
        const float FromHero = 2.4f;
        if (IsClear(monster.Position))
            return monster.Position;

        return Map.CellsByColumn().Select(MiddleOf).Where(place => IsClear(place) && NavigateMap.CanMoveTo(monster, place))
            .DefaultIfEmpty(monster.Position)
            .MinBy(place => Vector3.Distance(place, monster.Position));

        bool IsClear(Vector3 place) => Vector3.Distance(place, Player!.Position) >= FromHero;
    }
}
