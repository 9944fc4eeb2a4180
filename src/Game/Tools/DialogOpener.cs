using System.Collections;
using System.Reflection;
using Varrowmede.Battle.Dialogs;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Scene.Modes;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Meta.Intro;
using Varrowmede.Meta.Items;
using Varrowmede.Meta.Story;
using Varrowmede.Meta.Town;
using Varrowmede.Player;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools.Editor;
using Varrowmede.Ui;

namespace Varrowmede.Tools;

/// <summary>
/// Opens any dialog by its id, for whoever wants to look at it. A new dialog is found by the layout of its view, and gets
/// the simplest arguments that it takes (<see cref="Samples"/>). Only one that needs more than that has a line here.
/// </summary>
public static class DialogOpener
{
    private static readonly Dictionary<Dialog, Type> types = FindTypes();

    /// <summary>Those that are prepared after they were made, or show nothing but particular things.</summary>
    private static readonly Dictionary<Dialog, Action> ways = new()
    {
        [Dialog.Main_Special_Building_Unlock_Dialog] = () => new SpecialBuildingUnlockDialog(
            UserData.Current.GetBuildingByType(BuildingType.BUILDING_BAR)[0].Id).Open(),
        [Dialog.Common_Message_Text_Dialog] = () => KCommonMessageDialog.TwoBtnStandard(
            "TID_UI_CONFIRM", "TID_UI_QUIT_CONFIRM", canCloseByMask: true, canCloseByBackKey: true, (_, box) => box.CloseDialog(),
            overlay: false),
        [Dialog.Common_Message_Dialog] = () => KCommonMessageDialog.CreateWithImage(
            "TID_UI_CONFIRM", "TID_UI_QUIT_CONFIRM", "ui/icon-gem", canCloseByMask: true, canCloseByBackKey: true, hasCloseBtn: true,
            (_, box) => box.CloseDialog(), overlay: false, ColoredButton.Create(ButtonName.BTN_GREEN, "TID_UI_OK")),
        [Dialog.Common_Item_Claim_Dialog] = () => ItemClaimDialog.Show(
            [new GameItem(Currency.GEM, 10)], "TID_UI_ITEM_CLAIM_TITLE", "", playPendingAnim: false),
        [Dialog.Main_Equipment_Detail_Dialog] = () => new MainEquipmentDetailDialog(
            GameEvents.ShowItemDetail.Mode.DISPLAY_ONLY, new GameItem(SomeEquipment.Id, 1) { Lv = 1 }).Open(),
        [Dialog.Common_Guide_Dialog] = () => IntroDefine.LoadIntro(IntroDefine.Groups.Last())!.Steps[0].Execute(),
        [Dialog.Battle_Editor_Dialog] = () => Host.Current.Service<KEventManager>().Send(GameEvents.ShowEditor.Create()),
        [Dialog.Tester_Dialog] = Ask,
        [Dialog.Video_Dialog] = () => new VideoDialog("Video/video_01", null).Open(),
        [Dialog.Game_Clear_Dialog] = () => GameRLClearDialog.Show(success: true, Samples.Battle!),
    };

    /// <summary>All that can be opened by now.</summary>
    public static IEnumerable<Dialog> All =>
        types.Keys.Union(ways.Keys).Union(Enum.GetValues<Dialog>().Where(KUIManager.Instance.HasLayout));

    private static KTableItem.Entry SomeEquipment =>
        KTableManager.GetItem().Entries.First(item => KTableUtil.GetEquipmentByItemId(item.Id) != null);

    /// <summary>Opens a dialog where it belongs. It stands, or never will, when the routine is over.</summary>
    public static IEnumerator Open(Dialog name)
    {
        if (name is Dialog.Main_Dialog or Dialog.Game_Dialog or Dialog.Game_DialogRL)
        {
            yield return Go(PlaceOf(name));
            yield break;
        }

        if (PlaceOf(name) is { } place && !place.IsInstanceOfType(Samples.Battle))
            yield return Go(place);
        Host.Current.Guard($"opening {name}", () => Push(name));
    }

    /// <summary>Lists all of them to choose from.</summary>
    private static void Ask()
    {
        var all = All.Except([Dialog.Tester_Dialog]).OrderBy(name => $"{name}", StringComparer.Ordinal).ToList();
        new BattleEditorSelectDialog("Dialogs", [.. all.Select(name => $"{name}")], "", index =>
            KUIManager.Instance.StartRoutine(Open(all[index]))).Open();
    }

    /// <summary>The kind of battle in which a dialog is seen; null: at home.</summary>
    public static Type? PlaceOf(Dialog name) => name switch
    {
        Dialog.Game_DialogRL or Dialog.Game_Clear_Dialog => typeof(BattleSceneRL),
        Dialog.Game_Dialog => typeof(BattleSceneChapter),
        _ => types.GetValueOrDefault(name)?.GetConstructors().SelectMany(made => made.GetParameters())
            .Select(parameter => parameter.ParameterType).FirstOrDefault(typeof(BattleScene).IsAssignableFrom),
    };

    /// <summary>Leads into a battle of a kind, or home.</summary>
    public static IEnumerator Go(Type? place)
    {
        var events = Host.Current.Service<KEventManager>();
        if (place == null)
        {
            events.Send(GameEvents.ShowMenu.NormalCreate(GameEvents.ShowMenu.OnFinished.HIDE_GAME_LOADING, clearDialog: true));
            yield break;
        }

        var before = Samples.Battle;
        var start = place == typeof(BattleSceneChapter)
            ? Samples.SomeEvent.GetRelatedChapterEntry()!.Levels[0].Id
            : KTableManager.GetChapter().GetFirstChapter(
                place == typeof(BattleSceneDungeon) ? GameMode.Dungeon : GameMode.Roguelike)!.Id;
        events.Send(RunBot.BattleOf(start));

        // a battle that waits for the hero's first skill stands as well
        while ((Samples.Battle == before || Samples.Battle is not { Phase: not BattlePhase.STARTING })
            && KUIManager.Instance.GetTop() is not BattleSkillDialog)
        {
            // the story of a chapter comes before its first fight
            if (KUIManager.Instance.GetTop() is MainStoryDialog { IsClosing: false } story)
                story.CloseDialog();
            yield return null;
        }
    }

    private static void Push(Dialog name)
    {
        if (ways.TryGetValue(name, out var open))
            open();
        else if (types.TryGetValue(name, out var type))
            Push(name, (KGameDialogBase)Samples.Make(type));
        else
            KUIManager.Instance.PushDialog<CommonDialog>(name);
    }

    private static void Push(Dialog name, KGameDialogBase dialog)
    {
        dialog.DialogName = name;
        dialog.Open();
    }

    private static Dictionary<Dialog, Type> FindTypes()
    {
        var found = new Dictionary<Dialog, Type>();
        foreach (var type in typeof(DialogOpener).Assembly.GetTypes().Where(type => !type.IsAbstract))
        {
            foreach (var layout in ViewOf(type)?.GetCustomAttribute<LayoutAttribute>()?.Names ?? [])
            {
                if (Enum.TryParse<Dialog>(layout, out var name))
                    found.TryAdd(name, type);
            }
        }

        return found;
    }

    private static Type? ViewOf(Type? dialog) => dialog == null ? null
        : dialog.IsGenericType && dialog.GetGenericTypeDefinition() == typeof(KGameDialogBase<>) ? dialog.GetGenericArguments()[0]
        : ViewOf(dialog.BaseType);
}
