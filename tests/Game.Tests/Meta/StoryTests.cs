/*
 * Drives the story dialog and the typewriter text inside it on a simulated clock. The first class
 * opens the dialog in a started game, presses its buttons and waits for the closing callback. The
 * second puts one effect on a bare node and samples how many characters are visible at chosen
 * times. Both advance time themselves by ticking, so each check depends on the ticks before it.
 */
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Game.Tests.Ui;
using Varrowmede.Meta.Story;
using Varrowmede.Player;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;

namespace Varrowmede.Game.Tests.Meta;

public sealed class StoryTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_tap_completes_the_line_and_the_next_one_turns_the_page_until_the_story_is_told(bool isSkipped)
    {
        using var game = GameFixture.Start();
        var story = KTableManager.GetStoryByID(1)!;
        var lines = KTableManager.GetStoryline().GetStoryLinesByStoryId(1).Count;
        var isOver = false;
        new MainStoryDialog(story, scene: null, () => isOver = true).Open();
        game.TickUntil(() => Speaker is { IsTyping: true });

        // nobody turns the page while the speaker still comes in
        game.Tick(seconds: 0.35);
        OnScreen.Press("continueButton");
        Assert.False(Speaker!.IsTyping);
        Assert.Equal("Halt. This was a kitchen yesterday.", Speaker.TextComponent.Value);

        if (isSkipped)
            OnScreen.Press("skipButton");
        for (var page = isSkipped ? lines : 1; page < lines; page++)
        {
            OnScreen.Press("continueButton");
            game.Tick(seconds: 2);
        }

        if (!isSkipped)
            OnScreen.Press("continueButton");
        game.TickUntil(() => isOver);
        Assert.True(UserData.Current.IsStoryFinished(story));
        Assert.Equal([Dialog.Main_Dialog], OnScreen.Dialogs);
    }

    private static TypewriterEffect? Speaker => KUIManager.Instance.GetTop()!.Node.Find<TypewriterEffect>();
}

public sealed class TypewriterTests : HostTest
{
    [Fact]
    public void Letters_come_one_by_one_and_marks_change_their_pace()
    {
        var effect = new Node("text").Add(new Text()).Node.Add<TypewriterEffect>();
        // The sprite counts as one character, so H, i, sprite, e and ! make five. The delay tags
        // are taken out of the shown text, the others stay.
        effect.StartEffect("Hi<delay=0.5><sprite=ui/icon-gem>e</delay><color=#FF0000>!</color>");
        Assert.Equal(("Hi<sprite=ui/icon-gem>e<color=#FF0000>!</color>", 0), (effect.TextComponent.Value, effect.TextComponent.VisibleCharacters));

        // the wait before a letter is that of the one before it
        var shown = new[] { 0.1, 0.4, 0.6, 1.2 }.Select(time =>
        {
            while (Host.Time.Now < time)
                Host.Tick();
            return effect.TextComponent.VisibleCharacters;
        });
        // The query is lazy, so the clock runs while this line compares, and the times must
        // ascend. The sprite's wait of 0.5 keeps three characters at 0.4 and gives four at 0.6;
        // the wait of the e holds back the mark until after 1.1.
        Assert.Equal([3, 3, 4, 5], shown);
        Assert.False(effect.IsTyping);

        effect.StartEffect("");
        Assert.False(effect.IsTyping);
        effect.StartEffect("Again");
        effect.Skip();
        Assert.True(effect.TextComponent.VisibleCharacters >= 5);
    }
}
