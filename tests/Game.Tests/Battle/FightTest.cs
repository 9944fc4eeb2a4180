using System.Numerics;
using System.Text.Json.Nodes;
using Varrowmede.Ability.Movement;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Game.Tests.Battle;

/// <summary>Base of tests that need a running battle: the game's own content, but only whom the test puts there.</summary>
public abstract class FightTest : HostTest
{
    protected const int OldFaithful = 5101;
    protected const int Scarecrow = 1001;

    protected FightTest() => KTableUtil.ReloadTable();

    protected TrialScene Scene { get; private set; } = null!;

    /// <summary>Whether everybody decides for himself. Otherwise only what the test does happens.</summary>
    protected bool HaveWills { get; set; }

    protected Creature Hero => Scene.Player!;

    /// <summary>Opens a room that is drawn as in a map's file, and lets the hero in. The room before is gone.</summary>
    protected void Open(params string[] rows) => Open(OldFaithful, rows);

    protected void Open(int weapon, params string[] rows) => Open(weapon, null, rows);

    /// <summary>Opens a room with nothing in it, so many cells wide and deep.</summary>
    protected void OpenHall(int width, int depth, int weapon = OldFaithful) =>
        Open(weapon, [.. Enumerable.Repeat(new string('.', width), depth)]);

    protected void Open(IBattleScreen screen, params string[] rows) => Open(OldFaithful, screen, rows);

    protected void Open(int weapon, IBattleScreen? screen, string[] rows)
    {
        Scene?.Node.Destroy();
        Host.Tick();
        var map = new BattleMap();
        map.Load(new JsonObject { ["rows"] = new JsonArray([.. rows.Select(row => (JsonNode)row)]) });
        Scene = TrialScene.Start(new Node("battle"), new TrialData(map, weapon), screen);
        Tick(0.1f);
    }

    /// <summary>Puts a monster there, and lets it settle.</summary>
    protected Creature Stand(float x, float z, int monster = Scarecrow)
    {
        var made = Scene.CreateMonster(new Vector3(x, 0, z), monster)!;
        Tick(0.2f);
        return made;
    }

    protected void Tick(float seconds = Clock.Step)
    {
        for (var ticks = (int)MathF.Round(seconds / Clock.Step); ticks > 0; ticks--)
        {
            if (!HaveWills)
                BreakWills();
            Host.Tick();
        }
    }

    private void BreakWills()
    {
        foreach (var creature in Scene.Monsters.Append(Scene.Player))
        {
            if (creature?.Soul is { } soul)
                soul.Active = false;
            if (creature?.GetAbility<Steering>() is { } walk)
                walk.Moving = false;
        }
    }
}
