using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Engine;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Battle.Terrain;

/// <summary>The scenery of one long map that the hero walks upward, to the exit at its far end.</summary>
public sealed class BattleTerrainChapter : BattleTerrain
{
    private static readonly Vector3 AboveDoor = new(0, 1.7f, 0);

    /// <summary>Whether a boss waits here.</summary>
    public bool BossLv { get; init; }

    /// <summary>The number over the exit: the level that it leads to.</summary>
    public SignView TxtGateNextLevel { get; private set; } = null!;

    public override void Init(TerrainTemplate template, BattleMap map, int floor = 1)
    {
        base.Init(template, map, floor);
        var scenery = template.LongMap ?? new LongMapScenery();
        var middle = (Floor.Columns - 1) / 2f;
        if (BossLv)
            Put(scenery.BossMark, Node, Floor.At(middle, Floor.Rows - 3), 180);
        TxtGateNextLevel = new Node("next level", Node) { Position = Floor.At(middle, Floor.Rows) + AboveDoor }.Add<SignView>();

        var camera = Node.FindUp<Stage>()?.Camera ?? new SceneCamera();
        var halfScreen = camera.ViewSize.Y / 2;
        var placer = new LongMapPlacer(scenery, map.Size, halfScreen, GetRandom());
        Strew(scenery.TerrainDecs.SelectMany(placer.CreateDecs), map);
        Strew(scenery.OutsideGateDescs.SelectMany(placer.CreateOutdesc), map);
        foreach (var row in (ReadOnlySpan<float>)[map.Size.Y + halfScreen, -halfScreen])
            AddEffect(scenery.Fog, new Vector3(0, 0, BattleField.BgLengthToBattle(row)));
    }
}
