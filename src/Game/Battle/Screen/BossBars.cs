using Varrowmede.Ability;
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Battle.Scene;
using Varrowmede.Battle.Stats;
using Varrowmede.Data;
using Varrowmede.Data.Battle;
using Varrowmede.Engine;
using Varrowmede.Engine.Timing;
using Varrowmede.Engine.Ui;
using Varrowmede.Protocol;
using Varrowmede.Runtime.Events;
using Varrowmede.Util;

namespace Varrowmede.Battle.Screen;

/// <summary>
/// Health of bosses as a part of the screen. It is armed for a room, appears with the boss, follows what he loses, and
/// leaves a trail that drains slowly.
/// </summary>
public abstract class BossBar : View
{
    private const float FillTime = 0.5f;

    public required Node root;
    public required Slider hpBar;

    /// <summary>The trail behind the health.</summary>
    public required Image bgFill;

    private int totalBossHp = 1;
    private int remainBossHp = 1;

    /// <summary>The bar is in use for the present room.</summary>
    public bool show { get; set; }

    /// <summary>The trail when it began to drain last.</summary>
    public float lastHpVal { get; private set; } = 1;

    public void Appear()
    {
        if (!show)
            return;

        root.SetActive(true);
        Tween.Kill(bgFill);
        Tween.Of(0f, 1f, FillTime, value => hpBar.Value = bgFill.Fill = value).Run(this, target: bgFill);
    }

    public virtual void Hide()
    {
        show = false;
        root.SetActive(false);
    }

    protected override void OnCreate()
    {
        root.SetActive(false);
        var events = KGameEventComponent.Create(Node);
        events.Listen<BattleEvents.OnHpLoss>(loss =>
        {
            if (!show || !IsMine(loss.target.Owner))
                return;

            Lose(loss.realValue);
            if (remainBossHp == 0 || (loss.target.CurrentHp == 0 && IsLast(loss.target.Owner)))
                Hide();
            else if (loss.target.CurrentHp == 0)
                AwaitSecondForm();
        });
        events.Listen<BattleEvents.OnAllMonsterDied>(() =>
        {
            if (show)
                Hide();
        });
    }

    /// <summary>Whether the health of a creature counts here.</summary>
    protected abstract bool IsMine(BattleObject obj);

    /// <summary>
    /// Whether nobody follows when this one falls. Who comes later may be stronger or weaker than was foreseen, so that the
    /// sum alone doesn't tell.
    /// </summary>
    protected virtual bool IsLast(BattleObject boss) =>
        !BossHpHelper.ChildrenOf(((MonsterProperty)boss.Property!).ConfigEntry).Any();

    protected virtual void AwaitSecondForm() { }

    protected void SetTotal(int hp) => totalBossHp = remainBossHp = Math.Max(1, hp);

    private void Lose(int hp)
    {
        remainBossHp -= hp;
        var share = (float)remainBossHp / totalBossHp;
        Tween.Kill(bgFill);
        lastHpVal = bgFill.Fill;
        hpBar.Value = share;
        var seconds = Math.Max(0, lastHpVal - share) / BattleDefines.BOSS_HP_LESS_SPEED;
        Tween.Of(lastHpVal, share, seconds, value => bgFill.Fill = value, EaseType.Linear).Run(this, target: bgFill);
    }
}

/// <summary>One bar for all bosses of a room together.</summary>
public sealed class GameDialogBossHp : BossBar
{
    /// <summary>Says what has changed about a boss who came back.</summary>
    public required Text txtAct;
    public required Image normalFill;
    public required Image masterFill;
    public required Rect normalHandle;
    public required Rect masterHandle;

    /// <summary>Prepares the bar for a room, or puts it out of use.</summary>
    /// <param name="monsters">How many of each kind there will be; null: those on the map.</param>
    public void Refresh(bool s, BattleGameData data, IReadOnlyDictionary<int, int>? monsters = null)
    {
        show = s;
        txtAct.Node.SetActive(false);
        if (!s)
            return;

        UpdateMasterMode(data);
        SetTotal(BossHpHelper.TotalOf(monsters ?? BossHpHelper.GetMonsters(data.Map, out _), data));
        hpBar.Value = 1;
    }

    public void UpdateMasterMode(BattleGameData data)
    {
        var isMaster = data.GameMode == GameMode.ChapterMaster;
        Dress(normalFill, normalHandle, !isMaster);
        Dress(masterFill, masterHandle, isMaster);
    }

    public override void Hide()
    {
        base.Hide();
        txtAct.Node.SetActive(false);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var events = KGameEventComponent.Create(Node);
        events.Listen<BattleEvents.BossReturns>(boss =>
        {
            KLocalizeLabel.SetText(txtAct, $"TID_BOSS_{boss.monster}");
            txtAct.Node.SetActive(true);
            Node.Get<ClipPlayer>()?.Play(show ? "again" : "bothAgain");
        });
        events.Listen<BattleEvents.OnAllMonsterDied>(() => txtAct.Node.SetActive(false));
    }

    protected override bool IsMine(BattleObject obj) => obj.Property is MonsterProperty { ConfigEntry.ShowBossHpBar: true };

    protected override bool IsLast(BattleObject boss) =>
        base.IsLast(boss) && !boss.Battle.Monsters.Any(other => other != boss && IsMine(other));

    private void Dress(Image fill, Rect handle, bool isWorn)
    {
        fill.Node.SetActive(isWorn);
        handle.Node.SetActive(isWorn);
        if (isWorn)
            (hpBar.Fill, hpBar.Knob) = (fill, handle);
    }
}

/// <summary>The bar of one of two bosses who fight together.</summary>
public sealed class DoubleBossHpBar : BossBar
{
    public required Image fill;
    public required Rect handle;
    public required Image icon;

    private Life? life;

    /// <summary>Id of the boss in the battle; 0 while the bar waits for one.</summary>
    public int OwnerId { get; private set; }

    public void Refresh(bool s)
    {
        (show, life) = (s, null);
        if (s)
            (hpBar.Value, OwnerId) = (1, 0);
    }

    /// <summary>Follows a boss, and later his second form, whose health is in the bar from the beginning.</summary>
    public void SetOwner(Creature boss)
    {
        OwnerId = boss.BattleObjectId;
        var battle = boss.Battle.BattleGameData;
        if (life == null)
        {
            var kind = ((MonsterProperty)boss.Property!).ConfigEntry;
            SetTotal(BossHpHelper.GetBossMonsterMaxHp(kind, battle.RoomEntry, battle));
            icon.Address = FaceOf(kind);
        }

        life = boss.Life;
    }

    protected override void OnCreate()
    {
        (hpBar.Fill, hpBar.Knob) = (fill, handle);
        base.OnCreate();
    }

    /// <summary>He, and whomever he has called to share his health.</summary>
    protected override bool IsMine(BattleObject obj) =>
        OwnerId != 0 && (obj.Life == life || (obj.Life is ShareLife other && life is ShareLife own && own.IsSharedWith(other)));

    protected override void AwaitSecondForm() => OwnerId = 0;

    /// <summary>Two who are announced by one picture have a face of their own in the rows of their second forms.</summary>
    private static string FaceOf(KTableMonster.Entry boss) => BossHpHelper.ChildrenOf(boss)
        .Select(child => KTableManager.GetMonsterByID(child)!.Avatar)
        .FirstOrDefault(face => face != "", boss.Avatar);
}

/// <summary>Announces a boss by name, while the camera looks at him.</summary>
public sealed class BossSign : View
{
    public required Image imgBoss;
    public required Text txtName;
    public required Text txtTitle;

    public void Show(KTableMonster.Entry? boss)
    {
        imgBoss.Address = boss?.Avatar ?? "";
        KLocalizeLabel.SetText(txtName, boss == null ? "TID_BOSS" : $"TID_BOSS_{boss.Id}");
        KLocalizeLabel.SetText(txtTitle, boss == null ? "TID_BOSS_TITLE" : $"TID_BOSS_{boss.Id}_TITLE");
        Node.SetActive(true);
    }
}
