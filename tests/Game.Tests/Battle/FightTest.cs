using System.Text.Json.Nodes;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Trial;
using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Game.Tests.Battle;

/// <summary>Base of tests that need a running battle: the game's own content, but only whom the test puts there.</summary>
public abstract class FightTest : HostTest
{
    protected const int OldFaithful = 5101;

    protected FightTest() => KTableUtil.ReloadTable();

    protected TrialScene Scene { get; private set; } = null!;

    protected Creature Hero => Scene.Player!;

    /// <summary>Opens a room that is drawn as in a map's file, and lets the hero in.</summary>
    protected void Open(params string[] rows) => Open(OldFaithful, rows);

    protected void Open(int weapon, params string[] rows)
    {
        var map = new BattleMap();
        map.Load(new JsonObject { ["rows"] = new JsonArray([.. rows.Select(row => (JsonNode)row)]) });
        Scene = TrialScene.Start(new Node("battle"), new TrialData(map, weapon));
        Tick(0.1f);
    }

    protected void Tick(float seconds = Clock.Step)
    {
        for (var ticks = (int)MathF.Round(seconds / Clock.Step); ticks > 0; ticks--)
            Host.Tick();
    }
}
