/*
 * Turns a room under edit into a playable trial and leads back to the editor afterwards. The data
 * passes the room's map with the chosen weapon and hero to its base, then attaches a scene that
 * carries the chosen skills. That scene adds the skills when play is ready, and its way to the
 * menu sends the event that shows the editor.
 */
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Trial;
using Varrowmede.Engine;
using Varrowmede.Runtime;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Tools.Editor;

/// <summary>The battle in a room that is being made.</summary>
internal sealed class PlayTestData : TrialData
{
    private readonly PlayTest wish;

    public PlayTestData(MapFile room, PlayTest wish)
        : base(room.Map, wish.Weapon, wish.Hero)
    {
        this.wish = wish;
        MapJsonId = room.Id;
    }

    public override string MapResources => wish.Terrain;

    public override BattleScene AttachScene(Node node)
    {
        var scene = node.Add<PlayTestScene>();
        // Has to be set before OnReadyToPlay runs, since the list is read there and is empty until
        // then.
        scene.Skills = wish.Skills;
        return scene;
    }
}

/// <summary>A fight that leads back to the editor, however it ends.</summary>
internal sealed class PlayTestScene : TrialScene
{
    private const float TimeToSeeTheEnd = 1.5f;

    public IReadOnlyList<int> Skills { get; set; } = [];

    public override void OnReadyToPlay(bool restore)
    {
        base.OnReadyToPlay(restore);
        foreach (var skill in Skills)
            AddSkill(skill, recordHistroy: true, isRestore: false);
    }

    public override void ToMenu(GameClearInfo info)
    {
        KGlobalValues.InBattle = false;
        KAudio.Instance.LoadMainBank();
        GetEventComp().Send(GameEvents.ShowEditor.Create());
    }

    /// <summary>
    /// Readiness for a next level ends the battle as won instead, after the delay.
    /// </summary>
    protected override void OnReadyToNextLevel() => this.Delay(TimeToSeeTheEnd, () => FinishBattle(succ: true));

    protected override void OnBattleFinished(bool succ) => ToMenu(new GameClearInfo(succ, BattleGameData, MainPageType.BATTLE));
}
