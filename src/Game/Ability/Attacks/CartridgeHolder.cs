/*
 * Counts the shots left for the weapon in hand and runs the reload. Shoot and cost events of the
 * owner reach Use, which takes shots off and lets UpdateRefreshState start or end a reload.
 * BattleUpdate advances one of two timers: weaponTimer during a reload, playerTimer during a rest.
 * Other abilities change size, cost, filling and reload time by answering events that are sent
 * from here and read back at once.
 */
using Varrowmede.Battle.Entity;
using Varrowmede.Battle.Events;
using Varrowmede.Data;
using Varrowmede.Util;

namespace Varrowmede.Ability.Attacks;

/// <summary>
/// The hero's magazine. It fills when nothing can be afforded any more, or after a rest; the next shot breaks off what a
/// rest began.
/// </summary>
public sealed class CartridgeHolder : AbilityBase
{
    private float weaponTimer;
    private float playerTimer;
    private float reloadingTime;

    /// <summary>Whether the weapon in hand can still shoot with what is left; the hero's controller knows.</summary>
    public Func<bool> HasValiadShoot { get; set; } = static () => true;

    public int MaxBulletCount { get; private set; }

    public int CurBulletCount { get; set; }

    public bool IsNeedCartridge => MaxBulletCount > 0;

    public bool IsReloading { get; private set; }

    /// <summary>How far a reload is, 0 to 1.</summary>
    public float ReloadProgress => IsReloading && reloadingTime > 0 ? MathF.Min(1, weaponTimer / reloadingTime) : 0;

    /// <summary>Takes the size of the weapon in hand, and fills up.</summary>
    public void Init()
    {
        var capacity = Battle.BattleGameData.GetWeaponTypeInfo().BulletCapacity;
        var more = BattleEvents.TryGetBulletMaxCountPct.Create(this);
        Send(more);
        // Rounds up: a capacity of 7 with 0.25 more gives 8.75, so 9. Whatever was left before is
        // replaced by a full magazine.
        MaxBulletCount = CurBulletCount = (int)MathF.Ceiling((1 + more.pct) * capacity);
        (weaponTimer, playerTimer) = (0, 0);
        EndReload();
        ShowCount();
    }

    protected override void Awake()
    {
        base.Awake();
        ListenOwn<BattleEvents.OnBattleObjectShoot>(shot => Use(shot.costBullet));
        ListenOwn<BattleEvents.OnBattleObjectCostBullet>(cost => Use(cost.costBullet));
        ListenOwn<BattleEvents.BulletMaxCountChange>(_ => Init());
        Listen<BattleEvents.OnWeaponChanged>(change =>
        {
            // Skipped when the player is recreated along with the weapon.
            if (!change.recreatePlayer)
                Init();
        });
        Init();
    }

    protected override void BattleUpdate()
    {
        if (!IsNeedCartridge)
            return;

        if (IsReloading)
        {
            weaponTimer += BattleDeltaTime;
            ShowReload(ReloadProgress);
            if (weaponTimer > reloadingTime)
                Refresh();
            return;
        }

        // A full magazine holds the rest timer at zero, so resting starts no reload there.
        playerTimer = CurBulletCount == MaxBulletCount ? 0 : playerTimer + BattleDeltaTime;
        if (playerTimer > KTableUtil.GameConfigRl.NoneAttackReloadingDelay)
            BeginReload();
    }

    private void Use(int count)
    {
        // what needs no magazine must not keep it from filling
        if (count == 0 && IsReloading)
            return;

        if (IsNeedCartridge && count > 0)
        {
            var cost = BattleEvents.TryGetBulletCostPct.Create(this, pct: 1);
            Send(cost);
            // Answers can make a shot cheaper but not dearer, as the share is capped at 1. Half of
            // 3 is rounded up to 2, and the count stops at zero.
            CurBulletCount = Math.Max(0, CurBulletCount - (int)MathF.Ceiling(MathF.Min(1, cost.pct) * count));
        }

        (weaponTimer, playerTimer) = (0, 0);
        UpdateRefreshState();
    }

    private void Refresh()
    {
        var filled = BattleEvents.TryGetBulletPct.Create(this, pct: 1);
        Send(filled);
        var share = MathF.Min(1, filled.pct);
        // Blends the old count with a full one: share 0.5 with 3 of 10 left gives 1.5 + 5 = 6.5,
        // so 7. If that still affords no shot, UpdateRefreshState begins another reload.
        CurBulletCount = (int)MathF.Ceiling(((1 - share) * CurBulletCount) + (share * MaxBulletCount));
        (weaponTimer, playerTimer) = (0, 0);
        UpdateRefreshState();
    }

    private void UpdateRefreshState()
    {
        if (IsNeedCartridge && !HasValiadShoot())
            BeginReload();
        else
            EndReload();
        ShowCount();
    }

    private void BeginReload()
    {
        var quicker = BattleEvents.TryGetCartridgeChangeTimePct.Create(this);
        Send(quicker);
        // An answer of 0.25 turns 2 seconds into 1.5. The time is fixed here for the whole reload.
        reloadingTime = Battle.BattleGameData.GetWeaponTypeInfo().ReloadingTime * (1 - quicker.pct);
        if (CurBulletCount == 0)
            KAudio.Instance.PlaySound("weapon_empty");
        (IsReloading, weaponTimer, playerTimer) = (true, 0, 0);
    }

    private void EndReload()
    {
        // Also called when no reload runs, so the sound depends on the flag, which must be read
        // before it is cleared.
        if (IsReloading)
            KAudio.Instance.PlaySound("weapon_ready");
        IsReloading = false;
        // -1 lies outside the 0 to 1 of a running reload and tells the displays that none is going
        // on.
        ShowReload(-1);
    }

    private void ShowReload(float share)
    {
        (Owner as Creature)?.View.Bar.UpdateCartridgeProgress(share);
        Battle.Ui?.ShowReload(share);
    }

    private void ShowCount() => Battle.Ui?.ShowBullets(CurBulletCount, MaxBulletCount);
}
