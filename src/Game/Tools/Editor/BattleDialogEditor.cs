/*
 * Joins the MapEditing service, which holds the room, the PlayTest service, which holds the
 * choices for a trial, and a BattleSceneEditor, which draws the room. Buttons, fields and the
 * mouse change the services, and the room's Version tells OnUpdate that something must be drawn
 * again. Each update paints, ends a finished stroke, then redraws once if the version has moved.
 * Refresh fills the view from the two services. OnCreate makes the scene first, because
 * LoadTerrain, which it calls near its end, gives that scene its scenery.
 */
using System.Reflection;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Terrain;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Input;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Tools.Editor;

/// <summary>
/// The room editor: paints with the mouse, tells meanwhile what is wrong with the room, and lets one play it at once. It
/// needs a wide window. What is edited stays when the dialog closes.
/// </summary>
public sealed class BattleDialogEditor : KGameDialogBase<BattleEditorView>
{
    private const string TerrainFolder = "terrain/rl_";
    private const string AnyMonster = "any of the room";

    private BattleSceneEditor editorScene = null!;
    /// <summary>
    /// The Editing.Version that was last drawn; -1 makes the next update draw again even if the
    /// room has not changed.
    /// </summary>
    private int drawnVersion = -1;
    private int rememberedVersion = -1;
    /// <summary>
    /// The cell that the current stroke painted last; null between strokes and off the map, so a
    /// new press paints in whatever cell it starts.
    /// </summary>
    private Cell? lastCell;

    /// <summary>The room that the field with the name was filled for; what somebody has typed since then stays.</summary>
    private string? shownName;

    public override ResBar ResBarMask => ResBar.ResNone;

    private MapEditing Editing => Host.Service<MapEditing>();

    private PlayTest Test => Host.Service<PlayTest>();

    private List<string> Terrains => [.. Host.Assets.AddressesBelow(TerrainFolder).Order(StringComparer.Ordinal)];

    private KToggleButtonGroup Brushes => view.tileButtons.GetOrAdd<KToggleButtonGroup>();

    private LayerInfo Wave => Editing.Map.GetLayerInfo(Editing.CurrentMonsterLayer)!;

    public override void DestroyDialog()
    {
        Editing.Keep();
        base.DestroyDialog();
        editorScene.Node.Destroy();
    }

    /// <summary>Only its own button closes it.</summary>
    public override void OnBackKey() { }

    /// <summary>Goes home, or ends the program where there is nothing but the editor.</summary>
    protected override void OnClose()
    {
        if (ProjectConfig.IsBattleEditor)
            GetEventComp().Send(GameEvents.GameQuit.Create());
        else
            GetEventComp().Send(GameEvents.ShowMenu.NormalCreate(GameEvents.ShowMenu.OnFinished.NONE, clearDialog: true));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        editorScene = BattleSceneEditor.Create();
        BindBtns(Node, new Dictionary<string, Action>
        {
            ["OnNewMap"] = Editing.New,
            ["OnUndo"] = Editing.Undo,
            ["OnLoad"] = ChooseMap,
            ["OnLoadNext"] = () => LoadMap(Editing.OpenNext),
            ["OnSave"] = Save,
            ["OnPlay"] = () => GetEventComp().Send(GameEvents.TestBattleMap.Create(Test.Prepare(Editing))),
            ["OnAddLayer"] = () => Editing.AddOrDeleteLayer(isAdd: true),
            ["OnDeleteLayer"] = DeleteLayer,
            ["OnRandomMap"] = () => Roll(RandomMap.OnRandomMap),
            ["OnRandomStone"] = () => Roll(RandomMap.OnRandomStone),
            ["OnModifyMap"] = () => RollStage(draft => draft.ModrfyStoneToEmpty()),
            ["OnBreakWall"] = () => RollStage(draft => draft.BreakWall()),
            ["OnDrawWater"] = () => RollStage(draft => draft.DrawWater()),
            ["OnDrawNail"] = () => RollStage(draft => draft.DrawNail()),
            ["OnCreateMonster"] = () => RollStage(draft => draft.CreateMonster(Editing.CurrentMonsterLayer)),
        });
        SetupBrushes();
        SetupChoices();
        SetupEntries();
        LoadTerrain();
        this.IntervalDo(Autosave, interval: 1, finish: null, delay: 0);
    }

    protected override void OnUpdate()
    {
        // Painting comes before the check of the version, so a cell painted in this update is also
        // drawn in it.
        Paint();
        // A stroke ends when the button is up, so a drag over five cells is remembered once and
        // not five times. Changes made without the mouse pass here too, as long as they move the
        // version.
        if (!Host.Input.Mouse.IsDown)
            EndStroke();
        if (Host.Input.IsDown(Key.Control) && Host.Input.WentDown(Key.Z))
            Editing.Undo();
        if (drawnVersion != Editing.Version)
        {
            drawnVersion = Editing.Version;
            editorScene.Redraw(Editing);
            Redraw();
        }

        // the window may have another size than a moment ago
        var pad = view.touchPad.Rect!;
        editorScene.Fit(pad.Local.Transform(pad.ToCanvas));
    }

    protected override void Refresh()
    {
        view.lbSaveState.Value = Editing.Name == "" ? "a new room" : Editing.Name;
        view.lbChanged.Node.SetActive(Editing.Dirty);
        if (shownName != Editing.Name)
            view.inputName.Value = shownName = Editing.Name;
        ShowRoom();
        ShowTest();
        ShowMistakes();
    }

    private static string NameOf(KTableMonster.Entry monster) => monster.Type == KTableUtil.CREATUR_TYPE_VIRTUAL
        ? $"{monster.Id} {AnyMonster}"
        : $"{monster.Id} {monster.Name}";

    private static string NameOfChest(int id) => $"{id} {KTableManager.GetChestRlByID(id)?.Name ?? "no chest"}";

    private void EndStroke()
    {
        if (rememberedVersion == Editing.Version)
            return;

        rememberedVersion = Editing.Version;
        Editing.Remember();
    }

    /// <summary>
    /// The timer set in OnCreate calls this, so that keeping the room does not depend on
    /// DestroyDialog being reached.
    /// </summary>
    private bool Autosave()
    {
        Editing.Keep();
        return true;
    }

    private void ShowRoom()
    {
        var map = Editing.Map;
        view.titleEntry.Show($"{Editing.Title}");
        view.widthEntry.Show($"{map.Size.X}");
        view.heightEntry.Show($"{map.Size.Y}");
        // Cuts the folder prefix of 11 characters, so terrain/rl_cave reads as cave. An address
        // shorter than the prefix would throw, so Test.Terrain must hold a full address.
        view.terrainChoice.Value = Test.Terrain[TerrainFolder.Length..];
        view.monsterChoice.Value = KTableManager.GetMonsterByID(Editing.MonsterId) is { } monster ? NameOf(monster) : "-";
        view.chestChoice.Value = NameOfChest(Test.Chest);
        view.sizeChoice.Value = $"{Editing.BrushSize.X} x {Editing.BrushSize.Y}";

        var layer = Editing.CurrentMonsterLayer;
        view.layerChoice.Value = $"{layer + 1} of {map.MonsterLayerCount}: {map.GetMonsterCountByLayer(layer)} monsters";
        view.refreshTypeChoice.Value = Wave.Refresh switch
        {
            LayerInfo.RefreshType.NONE => "at once",
            LayerInfo.RefreshType.TRIGGER_LINE => "behind a line",
            _ => "in time, or when all are gone",
        };
        view.durationEntry.Node.SetActive(Wave.Refresh == LayerInfo.RefreshType.TIMER);
        view.durationEntry.Show($"{Wave.Info:0.##}");
    }

    private void ShowTest()
    {
        view.heroChoice.Value = GameUtils.Localization(KTableManager.GetHeroByID(Test.Hero)!.HeroName);
        view.weaponChoice.Value = GameUtils.Localization(KTableManager.GetItemByID(Test.Weapon)!.Title);
        view.skillEntry.Show($"{string.Join(' ', Test.Skills)}");
    }

    private void ShowMistakes()
    {
        var found = Editing.Check();
        // Mistakes that belong to no cell drop out here but still appear in the text list.
        // Distinct then joins equal messages, so the same mistake in three cells marks three cells
        // and fills one row.
        editorScene.Blame([.. found.Select(mistake => mistake.Cell).OfType<Cell>()]);
        var mistakes = found.Select(mistake => mistake.Mistake).Distinct().ToList();
        view.lbFine.Node.SetActive(mistakes.Count == 0);
        GameUtils.CreateWithTemplate(mistakes, view.mistake, view.mistakes, (mistake, row, _) => row.Value = mistake);
    }

    /// <summary>Paints every cell that the mouse crosses while it is down.</summary>
    private void Paint()
    {
        var mouse = Host.Input.Mouse;
        // The second test keeps clicks in a list or question on top of the editor from painting
        // the room beneath.
        var isHere = mouse.Over == view.touchPad && KUIManager.Instance.GetTop() == this;
        var place = editorScene.PlaceAt(mouse.Position);
        var cell = Editing.Map.CoordinateOfPosition(place);
        isHere &= Editing.Map.InsideMap(cell);
        editorScene.Mark(isHere ? cell : null);
        view.lbCoordinate.Value = isHere ? TellCell(cell) : "";
        if (!isHere || !mouse.IsDown)
        {
            // Forgetting the cell lets a second press on the same cell paint it again.
            lastCell = null;
            return;
        }

        // A mouse held still in one cell would otherwise apply the brush again at every update.
        if (lastCell == cell)
            return;

        lastCell = cell;
        Editing.Apply(cell, place);
    }

    private string TellCell(Cell cell)
    {
        var monster = KTableManager.GetMonsterByID(Editing.Map.GetMonster(cell, Editing.CurrentMonsterLayer));
        return monster == null ? $"({cell.X}, {cell.Y})" : $"({cell.X}, {cell.Y}) {NameOf(monster)}";
    }

    private void SetupBrushes()
    {
        // Only categories whose enum field carries a DrawableTile name get a button. The button's
        // id is the brush prefix followed by the category's number; SetBrush and SetupChoices
        // build the same string to recognise the chest button, so the three must agree.
        var tiles =
            from category in Enum.GetValues<BattleObjectCategory>()
            let name = typeof(BattleObjectCategory).GetField($"{category}")!.GetCustomAttribute<DrawableTileAttribute>()?.Name
            where name != null
            select (Brush: $"{MapEditing.TileBrush}{(int)category}", Name: name);
        (string Brush, string Name)[] brushes =
            [.. tiles, (MapEditing.AddMonster, "Monster"), (MapEditing.RemoveMonster, "No monster")];
        GameUtils.CreateWithTemplate(brushes, view.buttonTemplate, view.tileButtons, (brush, row, _) =>
        {
            row.txtName.Value = brush.Name;
            row.Node.GetOrAdd<KToggleButton>().Id = brush.Brush;
        });
        Brushes.Refresh();
        // Marks the brush kept from before without invoking handlers; SetBrush is added only
        // afterwards, so setting up leaves Editing.Brush as it was.
        Brushes.Select(Editing.Brush, invoke: false);
        Brushes.OnClick.Add(SetBrush);
    }

    /// <summary>
    /// The chest button stands for whichever chest is chosen, so its tile brush is exchanged for
    /// ChestBrush followed by the id in Test.Chest, such as 7. Other brushes pass unchanged.
    /// </summary>
    private void SetBrush(string brush) => Editing.Brush =
        brush == $"{MapEditing.TileBrush}{(int)BattleObjectCategory.CHEST}" ? $"{MapEditing.ChestBrush}{Test.Chest}" : brush;

    private void SetupChoices()
    {
        Offer(view.monsterChoice, KTableManager.GetMonster().Entries, NameOf, monster =>
        {
            Editing.MonsterId = monster.Id;
            Brushes.Select(MapEditing.AddMonster);
        });
        List<int> chests = [0, .. KTableManager.GetChestRl().Entries.Select(chest => chest.Id)];
        Offer(view.chestChoice, chests, NameOfChest, chest =>
        {
            // The chest is stored first because selecting the button can run SetBrush, which reads
            // Test.Chest. The brush is then set outright, so it names the new chest even if the
            // selection invokes nothing.
            Test.Chest = chest;
            Brushes.Select($"{MapEditing.TileBrush}{(int)BattleObjectCategory.CHEST}");
            Editing.Brush = $"{MapEditing.ChestBrush}{chest}";
        });
        // Terrains is read once here, so the list stays as it was when the dialog was made. The
        // new terrain must be in Test before LoadTerrain, which reads it from there.
        Offer(view.terrainChoice, Terrains, terrain => terrain[TerrainFolder.Length..], terrain =>
        {
            Test.Terrain = terrain;
            LoadTerrain();
        });
        Offer(
            view.heroChoice, KTableManager.GetHero().Entries, hero => GameUtils.Localization(hero.HeroName), hero => Test.Hero = hero.Id);
        Offer(
            view.weaponChoice, PlayTest.Weapons, weapon => GameUtils.Localization(weapon.Title), weapon => Test.Weapon = weapon.Id);

        view.sizeChoice.OnClick(() =>
        {
            Cell[] sizes = [new(1, 1), .. editorScene.Scenery.SpecialStones.Keys.Select(MapExtension.IdToCoordinate)];
            // Goes round the sizes: with three, place 2 is followed by (2 + 1) % 3 = 0. A size
            // that the present terrain does not offer gives -1 from IndexOf, so the next click
            // starts again at 1 x 1.
            Editing.BrushSize = sizes[(Array.IndexOf(sizes, Editing.BrushSize) + 1) % sizes.Length];
            Redraw();
        });
        view.layerChoice.OnClick(() =>
            Editing.SetCurrentMonsterLayer((Editing.CurrentMonsterLayer + 1) % Editing.Map.MonsterLayerCount));
        // Switches between at once and behind a line; a wave of another type, such as a timed one,
        // goes to at once.
        view.refreshTypeChoice.OnClick(() => Editing.SetRefreshType(
            Wave.Refresh == LayerInfo.RefreshType.NONE ? LayerInfo.RefreshType.TRIGGER_LINE : LayerInfo.RefreshType.NONE));
    }

    /// <summary>Lets a click choose from a list.</summary>
    private static void Offer<T>(ToolChoice field, IReadOnlyList<T> all, Func<T, string> nameOf, Action<T> take) => field.OnClick(() =>
        new BattleEditorSelectDialog(field.txtName.Value, [.. all.Select(nameOf)], field.Value, index => take(all[index])).Open());

    private void SetupEntries()
    {
        view.titleEntry.input.Ended.Add(text => Editing.Title = text);
        view.widthEntry.input.Ended.Add(_ => Resize());
        view.heightEntry.input.Ended.Add(_ => Resize());
        view.durationEntry.input.Ended.Add(_ => Editing.SetRefreshInfo(view.durationEntry.Number ?? Wave.Info));
        view.skillEntry.input.Ended.Add(text => Test.Skills = PlayTest.ReadSkills(text));
        // These are starting values only: the fields alone hold them, and ReadChances takes
        // whatever stands there when a button is pressed.
        view.stoneEntry.Show($"0.05");
        view.modifyEntry.Show($"0");
        view.waterEntry.Show($"0.1");
        view.nailEntry.Show($"0.02");
        view.monsterEntry.Show($"6");
        view.monsterPctEntry.Show($"0.02");
        view.monsterAddEntry.Show($"0.002");
    }

    /// <summary>
    /// Both fields are read whichever was changed. The cast drops the fraction, so 9.8 becomes 9,
    /// and a field without a number passes 0 to UpdateSize.
    /// </summary>
    private void Resize() =>
        Editing.UpdateSize(new Cell((int)(view.widthEntry.Number ?? 0), (int)(view.heightEntry.Number ?? 0)));

    private void Roll(Func<Cell, RandomMapSettings, SeededRandom, BattleMap?> make)
    {
        if (!Editing.Roll(make, ReadChances(), NewDice()))
            Tell("Chance needs an odd width, an odd height, and fewer stones.");
    }

    private void RollStage(Action<RandomMap> stage) => Editing.RollStage(stage, ReadChances(), NewDice());

    private static SeededRandom NewDice() => new(GameUtils.Rng.Next(int.MaxValue));

    private RandomMapSettings ReadChances() => new()
    {
        StonePct = view.stoneEntry.Number ?? 0,
        ModifyCount = (int)(view.modifyEntry.Number ?? 0),
        WaterPct = view.waterEntry.Number ?? 0,
        NailPct = view.nailEntry.Number ?? 0,
        MonsterMaxCount = (int)(view.monsterEntry.Number ?? 0),
        MonsterCreatePct = view.monsterPctEntry.Number ?? 0,
        MonsterCreatePctAdd = view.monsterAddEntry.Number ?? 0,
    };

    private void LoadTerrain()
    {
        editorScene.Scenery = TerrainTemplate.Load(Test.Terrain);
        // New scenery leaves the room's version alone, so the drawn one is made invalid to have
        // the next update draw the room.
        drawnVersion = -1;
    }

    private void ChooseMap()
    {
        var names = MapEditing.Names.ToList();
        new BattleEditorSelectDialog("Rooms", names, Editing.Name, index => LoadMap(() => Editing.Open(names[index]))).Open();
    }

    private void Save()
    {
        // The name is read once, so the question and the saving speak of the same room. Saving
        // under the room's present name does not ask.
        var name = view.inputName.Value;
        if (name != Editing.Name && MapEditing.Names.Contains(name))
            Ask($"There is another room {name}. Write over it?", "Write over", () => SaveAs(name));
        else
            SaveAs(name);
    }

    private void SaveAs(string name) => Tell(Editing.SaveAs(name)
        ? $"saved as {Editing.Name}"
        : "Not saved: a name has small letters, digits and _, and its file must be open to writing.");

    private void DeleteLayer() =>
        Ask("Delete this wave and its monsters?", "Delete", () => Editing.AddOrDeleteLayer(isAdd: false));

    private static void Ask(string question, string answer, Action act) => KCommonMessageDialog.Create(
        null, question, canCloseByMask: true, canCloseByBackKey: false, (pressed, box) =>
        {
            // Either button closes the box, but only the red one acts.
            box.CloseDialog();
            if (pressed == ButtonName.BTN_RED)
                act();
        },
        overlay: true, ColoredButton.Create(ButtonName.BTN_GREEN, "Keep it"), ColoredButton.Create(ButtonName.BTN_RED, answer));

    /// <summary>A broken file changes nothing but the message.</summary>
    private void LoadMap(Action load)
    {
        try
        {
            // The loading must succeed before the terrain is looked up, because TerrainOf needs
            // the new name. If it throws a ContentException, terrain and scenery stay as they are.
            // A room for which TerrainOf gives null keeps the present terrain.
            load();
            Test.Terrain = RoomPreview.TerrainOf(Editing.Name) ?? Test.Terrain;
            LoadTerrain();
        }
        catch (ContentException mistake)
        {
            Tell(mistake.Message);
        }
    }

    private void Tell(string message) => GetEventComp().Send(GameEvents.PromptShowText.Create(message));
}
