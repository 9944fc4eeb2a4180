/*
 * Follows the room editor through the running game: an event opens it, a tap paints a stone, and
 * OnPlay starts a trial fight that ends back in the editor. Taps go to nodes found by name in the
 * top dialog, so the ticks before them must have let that dialog open.
 */
using System.Numerics;
using Varrowmede.Battle.Map;
using Varrowmede.Battle.Screen;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime.Events;
using Varrowmede.Tools.Editor;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Tools;

public sealed class RoomEditorTests
{
    [Fact]
    public void A_painted_room_can_be_played_and_is_still_there_afterwards()
    {
        using var game = GameFixture.Start();
        game.Host.Display.Resize(new Vector2(1600, 900));
        game.Host.Service<KEventManager>().Send(GameEvents.ShowEditor.Create());
        game.Tick(0.5);
        var map = game.Host.Service<MapEditing>().Map;
        game.Host.Input.Tap(NodeOf("touchPad"));
        game.Tick(0.2);
        Assert.Equal(BattleObjectCategory.TILE_STONE, map.GetTile(map.Middle));

        Assert.Contains(PlayTest.Weapons, weapon => weapon.Id == game.Host.Service<PlayTest>().Weapon);

        // nobody waits there, so it is won at once
        game.Host.Input.Tap(NodeOf("OnPlay"));
        // The fight has to be seen first, or the next wait would end at once on the editor still
        // on top.
        game.TickUntil(() => KUIManager.Instance.GetTop() is GameDialog { Scene: not null });
        game.TickUntil(() => KUIManager.Instance.GetTop() is BattleDialogEditor);
        Assert.Same(map, game.Host.Service<MapEditing>().Map);
    }

    /// <summary>
    /// An absent dialog or name ends the test with a null reference.
    /// </summary>
    private static Engine.Node NodeOf(string name) =>
        KUIManager.Instance.GetTop()!.Node.FindAll<Rect>().Find(rect => rect.Node.Name == name)!.Node;
}
