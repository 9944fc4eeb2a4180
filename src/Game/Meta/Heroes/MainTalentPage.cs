using System.Globalization;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Meta;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Ui.Widgets;
using Varrowmede.Util;

namespace Varrowmede.Meta.Heroes;

/// <summary>The home page of the chosen hero: his numbers and his talents, one of which he takes along.</summary>
public sealed class MainTalentPage : MainDialogPageBase<MainTalentView>
{
    /// <summary>The lesson about talents. Until it is over, a dot leads here.</summary>
    private const int Lesson = 3;

    /// <summary>So long do the numbers show what a new talent could add that the hero doesn't take along yet.</summary>
    private const float Preview = 3.5f;

    /// <summary>The talent that has just been paid for.</summary>
    private KTableTalent.Entry? newest;
    private Routine? preview;

    public override MainPageType PageType => MainPageType.TALENT;

    public override ResBar ResBarMask => ResBar.ResBarGem;

    private static UserData Player => UserData.Current;

    private Node Dot => menuDialog.view.tabButtons[(int)PageType].tabButtonsTips;

    public override ResBarStyle GetResBarStyle(ResBar rb) =>
        rb == ResBar.ResBarGem ? ResBarStyle.BuyPrompt | ResBarStyle.ClickResponse : base.GetResBarStyle(rb);

    public override void Init(MenuDialog parent)
    {
        base.Init(parent);
        GameUtils.AddListener(view.btnExchangeHero, () => new MainHeroDialog().Open());
        Dot.SetActive(!Player.IsIntroFinished(Lesson));
        view.moreHp.Format = view.moreAttack.Format = "+0;-0;''";
        GetEventComp().Listen<UserDataEvents.OnTalentUpgradedEvent>(sent =>
        {
            newest = KTableManager.GetTalentByID(sent.talentId);
            view.uiModel.Celebrate(TalentGains.Title(newest));
            preview?.Stop();
            preview = this.Delay(Preview, () =>
            {
                newest = null;
                Redraw();
            });
        });
    }

    public override void OnPageStateChanged(bool active, IToMenuInfo? args)
    {
        base.OnPageStateChanged(active, args);

        // whatever waits on a page ends when the player leaves it
        newest = null;
        if (active)
            Dot.SetActive(false);
    }

    public override void OnPageStateChangedAnimationFinished()
    {
        if (menuDialog.IsTopDialog)
            GetEventComp().Send(GameEvents.TriggerPopup.Create(PopupCondition.TALENT_IN, initArgs));
    }

    protected override void Refresh()
    {
        if (KTableManager.GetHeroByID(Player.HeroId) is not { } hero)
            return;

        view.txtName.Value = GameUtils.Localization(hero.HeroName);
        view.txtMaxHp.Value = $"{hero.MaxHp}";
        view.txtAttack.Value = $"{hero.Attack}";
        var talent = newest ?? KTableManager.GetTalentByID(Player.GetTalentIdByGroupId(Player.GetSelectedTalentGroupId(), out _));
        view.moreHp.Follow(Added(hero.MaxHp, PropertyAdjType.BUFF_MAX_HP));
        view.moreAttack.Follow(Added(hero.Attack, PropertyAdjType.BUFF_DAMAGE));
        view.txtSpeed.Value = hero.MoveSpeed.ToString(CultureInfo.InvariantCulture);
        view.btnHeroHint.SetActive(KTableManager.GetHero().Entries.Any(MainHeroDialog.CanBuy));
        view.uiModel.LoadModel(hero, HeroModelDisplayMode.UI_DARK);

        int Added(float number, PropertyAdjType kind) =>
            talent == null ? 0 : (int)MathF.Round(number * TalentGains.ShareOf(talent, kind));
    }
}

[Layout("pages/MainTalentPage")]
public sealed class MainTalentView : DialogViewBase
{
    public required Text txtName;
    public required Text txtMaxHp;
    public required Text txtAttack;
    public required Text txtSpeed;

    /// <summary>What the talent adds to the numbers before them.</summary>
    public required AnimatedChangeLabel moreHp;
    public required AnimatedChangeLabel moreAttack;
    public required HeroDrawerUI uiModel;
    public required Button btnExchangeHero;

    /// <summary>The gems suffice for another hero.</summary>
    public required Node btnHeroHint;
    public required TalentList talents;
}
