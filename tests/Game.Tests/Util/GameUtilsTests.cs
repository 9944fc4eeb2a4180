/*
 * Exercises the helpers of GameUtils on small node trees and fixed values: button handlers, rows
 * made from a template, node lookup and order, text shaping, emoji removal and arithmetic. Each
 * test builds its own nodes, so none depends on another's tree. Expected values are mostly exact,
 * so a change of search order, rounding or fallback shows up here.
 */
using System.Numerics;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Util;

namespace Varrowmede.Game.Tests.Util;

public sealed class GameUtilsTests : HostTest
{
    [Fact]
    public void A_button_clicks_once_after_all_its_handlers()
    {
        List<string> heard = [];
        var button = new Node("button").Add<Button>();
        GameUtils.AddListener(button, () => heard.Add("a"));
        GameUtils.AddListener(button, () => heard.Add("b"));
        // Two handlers and one click sound: the sound is kept behind the newest handler and not
        // added twice.
        Assert.Equal(3, button.Clicked.Count);
        Assert.Equal(KAudio.Instance.PlayButtonSound, button.Clicked[^1]);

        button.Click();
        Assert.Equal(["a", "b"], heard);
        // Registering without the default sound also takes away the one already there.
        GameUtils.AddListener(button, () => { }, playDefaultSound: false);
        Assert.DoesNotContain(KAudio.Instance.PlayButtonSound, button.Clicked);
    }

    [Fact]
    public void A_list_uses_its_rows_again()
    {
        var list = new Node("list");
        var template = new Template("row", parent => new Node("row", parent).Add<Text>().Node).Build(list).Get<Text>()!;
        Show("a", "b", "c");
        Assert.Equal(["a", "b", "c"], Shown());
        Show("d");
        Assert.Equal(["d"], Shown());
        // The template is a child of the list and serves as a row itself, so three words need
        // three children; the two that "d" leaves idle stay for later.
        Assert.Equal(3, list.Children.Count);
        GameUtils.RemoveAllChildren(list, template.Node);
        Assert.Equal([template.Node], list.Children);

        void Show(params string[] words) =>
            GameUtils.CreateWithTemplate(words, template, list, (word, row, _) => row.Value = word);

        // FindAll must pass over the idle rows, or their old words would show.
        IEnumerable<string> Shown() => list.FindAll<Text>().Select(row => row.Value);
    }

    [Fact]
    public void Nodes_are_found_by_name_and_ordered_as_they_stand()
    {
        var top = new Node("top");
        var first = new Node("first", top);
        var deep = new Node("x", first);
        var direct = new Node("X", top);
        var last = new Node("x", top);
        // The direct child wins over the deeper "x" that stands earlier, under first, and "X" does
        // not match.
        Assert.Same(last, GameUtils.FindChildRecursive(top, "x"));
        Assert.Same(deep, GameUtils.FindChildRecursive(first, "X", ignoreCase: true));
        Assert.True(GameUtils.CompareHierarchy(top, deep) < 0);
        Assert.True(GameUtils.CompareHierarchy(last, deep) > 0);
        Assert.Equal(-1, GameUtils.CompareHierarchy(direct, last));
        Assert.Equal("/top/first/x", GameUtils.GetSceneObjectPath(deep));
        // The 1 drops one level from the top of the path.
        Assert.Equal("/first/x", GameUtils.GetSceneObjectPath(deep, 1));
    }

    [Fact]
    public void Texts_are_shaped_for_players()
    {
        Assert.Equal("9.99", GameUtils.AdjustPriceNumEnd("9.98", "4.99"));
        Assert.Equal("9.98", GameUtils.AdjustPriceNumEnd("9.98", "5.00"));
        Assert.Equal("from $ 4.99", GameUtils.InsertSpaceIntoIapPrice("from $4.99"));
        Assert.Equal(new Colour(255, 0, 0), GameUtils.ColorValue("f00"));
        Assert.Equal(Colour.Black, GameUtils.ColorValue("zz"));
        Assert.Equal("<color=#FF0000FF>A</color>", GameUtils.ColorText("A", new Colour(255, 0, 0)));
        // 11 and 13 take TH although they end in 1 and 3.
        Assert.Equal(
            ["1ST", "2ND", "3RD", "4TH", "11TH", "13TH", "21ST", "111ST"],
            ((int[])[1, 2, 3, 4, 11, 13, 21, 111]).Select(GameUtils.FormatDay));
    }

    /// <summary>
    /// The digit of a keycap goes with its marks while a plain 1 stays, and a flag is two code
    /// points removed together.
    /// </summary>
    [Theory]
    [InlineData("post \ud83d\udc68\u200d\ud83d\udc69\u200d\ud83d\udc67 man", "post  man")] // a family is one emoji
    [InlineData("1\ufe0f\u20e3 and 1", " and 1")]
    [InlineData("\ud83c\udde9\ud83c\uddeaMoß \u2764\ufe0f", "Moß ")]
    [InlineData("\ud842\udfb7\ud83d\ude00", "\ud842\udfb7")] // a rare letter is none
    public void Emoji_go_as_a_whole(string text, string expected) =>
        Assert.Equal(expected, GameUtils.EmojiFormat(text, isHideAll: true));

    [Fact]
    public void Numbers_and_directions_follow_their_rules()
    {
        // The exact lengths are 5 and about 14.14: the estimate can fall on either side.
        Assert.Equal(6, GameUtils.FastDistance(3, 4));
        Assert.Equal(13, GameUtils.FastDistance(-10, 10));
        Assert.Equal(int.MaxValue, GameUtils.SafePlus(int.MaxValue, 1));
        Assert.True(GameUtils.VectorEqual(-Vector3.UnitZ, GameUtils.RotateDirection(Vector3.UnitX, 90)));
        Assert.Equal(193415941u, GameUtils.HashString("abc"));

        List<int> ids = [];
        // Empty and non-numeric pieces are left out, not stored as 0.
        GameUtils.SplitStringToIds(ids, "1,,3,x", ',');
        Assert.Equal([1, 3], ids);
    }
}
