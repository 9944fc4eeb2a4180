/*
 * Holds the battle while the player looks at his hero, changes the sound or decides to leave.
 * OnCreate pauses the scene and fills the view once from the battle's data; OnClose lifts the
 * pause under the same PauseType. Going home first asks through a message box, whose Answer either
 * closes just that box or gives the battle up and leads to the menu. One bubble serves all skill
 * cells and hides on a touch elsewhere or on scrolling.
 */
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Ui.Settings;
using Varrowmede.Util;

namespace Varrowmede.Battle.Dialogs;

/// <summary>Stops the battle, and shows where the hero stands and what he has learned.</summary>
public sealed class PauseDialog(BattleScene battle) : KGameDialogBase<PauseView>, IPressHandler
{
    /// <summary>Pauses a battle, unless it is paused already.</summary>
    public static void Pause(BattleScene scene)
    {
        // A second dialog would share the same PauseType, and closing either would lift the pause
        // under the other.
        if (KUIManager.Instance.FindDialog<PauseDialog>() == null)
            new PauseDialog(scene).Open();
    }

    /// <summary>A touch anywhere but on a skill.</summary>
    void IPressHandler.OnPress(PointerEvent touch) => view.bubble.Hide();

    protected override void OnCreate()
    {
        base.OnCreate();
        battle.Pause(PauseType.PAUSE_DIALOG, true);
        var settings = KGameSettings.Instance;
        // The switch starts from the stored setting and writes each change straight back, so
        // closing has nothing to save.
        view.btnMusic.Bind(settings.MusicEnabled, isOn => settings.MusicEnabled = isOn);
        view.btnSound.Bind(settings.SoundEnabled, isOn => settings.SoundEnabled = isOn);
        // The beginner's battle can't be left from here.
        view.btnGoHome.Interactable = battle.BattleGameData.GameMode != GameMode.Beginner;
        GameUtils.AddListener(view.btnGoHome, OnBackToMenu);
        GameUtils.AddListener(view.btnContinue, OnClose);
        ShowHero();
        ShowProgress();
        ShowSkills();
    }

    protected override void OnClose()
    {
        battle.Pause(PauseType.PAUSE_DIALOG, false);
        base.OnClose();
    }

    private void ShowHero()
    {
        var data = battle.BattleGameData;
        var hero = KTableManager.GetHeroByID(data.HeroId);
        view.imgHero.Address = hero?.PictureNormal ?? "";
        view.txtHero.Value = GameUtils.Localization(hero?.HeroName ?? "");
        view.txtChapter.Value = GameUtils.Localization(data.Chapter.ChapterName);
        // Current health comes from the scene, the maximum from the battle data's stats.
        view.health.txtValue.Value = $"{battle.PlayerHp} / {data.GetInt(PName.MaxHp)}";
        view.attack.txtValue.Value = GameUtils.ToLocalizedString(data.GetFloat(PName.Damage));
        view.speed.txtValue.Value = GameUtils.ToLocalizedString(data.GetFloat(PName.MoveSpeed), "F1");
        // The chance is kept as a fraction: 0.25 is shown as 25 %.
        view.critical.txtValue.Value = $"{GameUtils.ToLocalizedString(data.GetFloat(PName.Critical) * 100)} %";
    }

    /// <summary>The hero's level; in a run, where nobody rises, how much of the floor he has seen.</summary>
    private void ShowProgress()
    {
        if (battle.BattleGameData is BattleGameDataRL run)
        {
            var rooms = run.RoomInfo.Rooms;
            var seen = rooms.Count(room => run.GetRoomRecord(room).IsReached);
            // The indexer expects a group for the run's chapter and throws if the terrain table
            // has none.
            var floors = KTableManager.GetMapTerrain().GroupByChapter[run.ChapterId].Count;
            view.txtExp.Value = GameUtils.Localization("TID_UI_ROOMS_OF", seen, rooms.Count);
            view.txtFloor.Value = GameUtils.Localization("TID_UI_FLOOR_OF", run.TerrainEntry.Floor, floors);
            // The cast comes before the division, as whole numbers would give 0 until each room
            // was seen: 3 of 12 rooms give 0.25.
            view.expSlider.Value = (float)seen / rooms.Count;
            return;
        }

        var data = battle.BattleGameData;
        var level = data.PlayerLevel;
        // At the highest level the text carries no number.
        view.txtExp.Value = level < data.MaxPlayerLevel
            ? GameUtils.Localization("TID_CODE_PLAYER_LEVEL", level)
            : GameUtils.Localization("TID_CODE_PLAYER_LEVEL_MAX");
        view.expSlider.Value = data.LastExpPercentage;
    }

    private void ShowSkills()
    {
        var skills = battle.BattleGameData.GetAddedSkillList();
        // Counts entries as they stand in the list, so an id that occurs twice counts twice and
        // gets two cells below.
        view.txtChosen.Value = GameUtils.Localization("TID_UI_SKILLS_CHOSEN", skills.Count);
        view.txtNothing.Node.SetActive(skills.Count == 0);
        GameUtils.CreateWithTemplate(skills, view.btnSkill, view.btnSkill.Node.Parent!, (id, cell, _) =>
        {
            var skill = KTableManager.GetSkillByID(id)!;
            cell.Node.Get<Image>()!.Address = skill.Icon;
            // Drops whatever listeners the cell already carries, so that a click opens the bubble
            // for this skill alone.
            cell.Clicked.Clear();
            GameUtils.AddListener(cell, () => view.bubble.Show(skill, cell.Node.Rect!));
        });
        // The bubble is placed by its cell's rectangle and would point at the wrong skill once the
        // cells move.
        view.scrollRect.Scrolled.Add(_ => view.bubble.Hide());
    }

    /// <summary>
    /// Create may return null, hence the conditional access before IsGreenSafe is set.
    /// </summary>
    private void OnBackToMenu() => KCommonMessageDialog.Create(
        null, "TID_CODE_PAUSE_QUIT_DESC", canCloseByMask: true, canCloseByBackKey: false, Answer, overlay: false,
        ColoredButton.Create(ButtonName.BTN_RED, "TID_CODE_QUIT"),
        ColoredButton.Create(ButtonName.BTN_GREEN, "TID_CODE_CONTINUE"))?.IsGreenSafe = true;

    private void Answer(ButtonName pressed, KCommonMessageDialog box)
    {
        // Any answer but the red button closes only the box, and the battle stays paused behind
        // it.
        if (pressed != ButtonName.BTN_RED)
        {
            box.CloseDialog();
            return;
        }

        // the box stays: the gate shuts over the screen as it is
        var data = battle.BattleGameData;
        // The battle is given up before its data goes into the result, which is marked QUIT and
        // names the page to return to.
        data.GiveUp();
        battle.ToMenu(new GameClearInfo(GameClearResult.QUIT, data, data.ReturnPage));
    }
}

[Layout("Game_Pause_Dialog")]
public sealed class PauseView : DialogViewBase
{
    public required Image imgHero;
    public required Text txtHero, txtChapter, txtFloor;
    public required Text txtExp;
    public required Slider expSlider;
    public required ValueCell health, attack, speed, critical;

    public required Text txtChosen, txtNothing;
    public required ScrollView scrollRect;
    public required Button btnSkill;
    public required SkillBubble bubble;

    public required SwitchRow btnMusic, btnSound;
    public required Button btnGoHome, btnContinue;
}

/// <summary>A number with its name and picture: layout <c>battle/value</c>.</summary>
public sealed class ValueCell : View
{
    /// <summary>
    /// The owner fills txtValue, and txtName only where the caption depends on the battle;
    /// PauseDialog leaves the names alone.
    /// </summary>
    public required Text txtName, txtValue;
}
