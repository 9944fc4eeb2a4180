/*
 * Pins down when a screen is redrawn by counting the Refresh calls of a small dialog while the
 * record is marked dirty, the dialog is covered or hidden, or the clock runs. The redraws depend
 * on the static LoginState, so the counting tests set it before they open the dialog. Two further
 * checks look at real screens: the portrait on the home screen and, by reflection, the layout
 * names of the dialogs' views.
 */
using System.Reflection;
using Varrowmede.Data;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime;
using Varrowmede.Ui;

namespace Varrowmede.Game.Tests.Ui;

/// <summary>When screens draw themselves, and that they do.</summary>
public sealed class ScreenTests : DialogTest
{
    [Fact]
    public void Screens_are_drawn_on_opening_when_on_top_again_and_once_after_a_tick_that_changed_the_record()
    {
        KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;
        var player = Host.Service<UserData>();
        var screen = new CountingDialog(interval: 0).Open()!;
        Assert.Equal(1, screen.Drawn);
        Tick();
        Assert.Equal(1, screen.Drawn);

        // Two marks before one tick make one drawing, and none happens until that tick.
        player.MarkDirty();
        player.MarkDirty();
        Assert.Equal(1, screen.Drawn);
        Tick();
        Assert.Equal(2, screen.Drawn);

        var above = Push("above");
        Tick();
        // Coming back to the top draws once more, although the record has not changed.
        above.CloseDialog();
        Tick();
        Assert.Equal(3, screen.Drawn);

        // A hidden screen is not drawn, but the change is not forgotten: the drawing is made up
        // for after the node is active again.
        screen.Node.SetActive(false);
        player.MarkDirty();
        Tick();
        Assert.Equal(3, screen.Drawn);
        screen.Node.SetActive(true);
        Tick();
        Assert.Equal(4, screen.Drawn);

        // a login brings another record; the old screen must not look at it half way
        KGlobalValues.LoginState = LoginState.NOT_LOGIN;
        player.MarkDirty();
        Tick();
        Assert.Equal(4, screen.Drawn);
    }

    [Fact]
    public void A_screen_that_follows_the_clock_is_drawn_at_its_interval()
    {
        KGlobalValues.LoginState = LoginState.LOGIN_SUCCESS;
        var screen = new CountingDialog(interval: 1).Open()!;
        // One drawing on opening and one each at 1, 2 and 3 seconds make 4. The extra 0.1 keeps
        // the third clear of the end.
        Tick(3.1);
        Assert.Equal(4, screen.Drawn);
    }

    [Fact]
    public void The_home_screen_shows_a_newly_chosen_hero_at_once()
    {
        using var game = GameFixture.Start();
        var player = UserData.Current;
        // Must differ from the present hero, or the portrait would match without any redraw.
        var other = KTableManager.GetHero().Entries.First(hero => hero.Id != player.HeroId);
        player.SetHeroId(other.Id);
        game.Tick();
        Assert.Equal(other.PictureNormal, MenuDialog.GetCurrent()!.view.imgPortrait.Address);
    }

    /// <summary>The view's layout says which dialog it is; the content check binds the view to it.</summary>
    [Fact]
    public void Every_dialog_knows_its_name() => Assert.Empty(
        from type in typeof(KGameDialogBase).Assembly.GetTypes()
        where type is { IsAbstract: false, BaseType: { IsGenericType: true } known }
            && known.GetGenericTypeDefinition() == typeof(KGameDialogBase<>) && type != typeof(CommonDialog)
        let view = type.BaseType!.GenericTypeArguments[0]
        where !Enum.TryParse<Dialog>(view.GetCustomAttribute<LayoutAttribute>()?.Names[0], out _)
        select type.Name);

    private sealed class CountingDialog(float interval) : KGameDialogBase<CountingView>
    {
        public int Drawn { get; private set; }

        /// <summary>
        /// With 0 the clock causes no drawing, as the first test's idle tick shows.
        /// </summary>
        protected override float RefreshInterval => interval;

        protected override void Refresh() => Drawn++;
    }

    /// <summary>
    /// Uses the layout of a message box, since the number of drawings counts here and not the
    /// picture.
    /// </summary>
    [Layout("Common_Message_Text_Dialog")]
    private sealed class CountingView : DialogViewBase;
}
