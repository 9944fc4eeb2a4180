using Varrowmede.Engine;
using Varrowmede.Engine.Ui;
using Varrowmede.Runtime;
using Varrowmede.Ui;
using Varrowmede.Util;

namespace Varrowmede.Platform;

/// <summary>A short film of the game's own in the place of an advert. Whoever sees it to its end gets the reward.</summary>
/// <param name="ad">A poster without a reward instead of a film.</param>
/// <param name="closed">Hears, whatever happens, whether there is a reward.</param>
public sealed class KFakeAd(bool ad, Action<bool> closed) : KGameDialogBase<FakeAdView>
{
    private const float AfterClosing = 0.05f;

    private Action<bool>? callback = closed;
    private bool reward;

    public static void Create(bool ad, Action<bool> callback)
    {
        if (new KFakeAd(ad, callback).Open(overlay: true) == null)
            callback(false);
    }

    public override void OnDisappearFinished() => KGameRuntime.Instance.Delay(AfterClosing, Tell);

    /// <summary>Taken away without closing, as when the player logs out: the caller still hears of it.</summary>
    protected override void OnDestroy()
    {
        if (!IsClosing)
            Tell();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        view.rAdNode.SetActive(ad);
        view.rRvNode.SetActive(!ad);
        GameUtils.AddListener(view.btnClose1, () => CloseDialog());
        GameUtils.AddListener(view.btnClose2, () => CloseDialog());
        GameUtils.AddListener(view.btnReward, () =>
        {
            reward = true;
            CloseDialog();
        });
    }

    private void Tell()
    {
        var hearing = callback;
        callback = null;
        hearing?.Invoke(reward);
    }
}

[Layout("FAKE_AD")]
public sealed class FakeAdView : DialogViewBase
{
    public required Node rAdNode;
    public required Node rRvNode;
    public required Button btnClose1;
    public required Button btnClose2;
    public required Button btnReward;
}
