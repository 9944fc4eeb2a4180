using System.Globalization;
using Varrowmede.Battle.Entity;
using Varrowmede.Data;
using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Player;
using Varrowmede.Runtime.Events;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Meta.Heroes;

/// <summary>The home page of the chosen hero: his numbers and his talents, one of which he takes along.</summary>
public sealed class MainTalentPage : MainDialogPageBase<MainTalentView>
{
    /// <summary>The lesson about talents. Until it is over, a dot leads here.</summary>
    private const int Lesson = 3;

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
    }

    public override void OnPageStateChanged(bool active, IToMenuInfo? args)
    {
        base.OnPageStateChanged(active, args);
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
        view.txtSpeed.Value = hero.MoveSpeed.ToString(CultureInfo.InvariantCulture);
        view.btnHeroHint.SetActive(KTableManager.GetHero().Entries.Any(MainHeroDialog.CanBuy));
        view.uiModel.LoadModel(hero, HeroModelDisplayMode.UI_DARK);
    }
}

[Layout("pages/MainTalentPage")]
public sealed class MainTalentView : DialogViewBase
{
    public required Text txtName;
    public required Text txtMaxHp;
    public required Text txtAttack;
    public required Text txtSpeed;
    public required HeroDrawerUI uiModel;
    public required Button btnExchangeHero;

    /// <summary>The gems suffice for another hero.</summary>
    public required Node btnHeroHint;
    public required TalentList talents;
}
