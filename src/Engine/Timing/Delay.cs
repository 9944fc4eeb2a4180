namespace Varrowmede.Engine.Timing;

/// <summary>Lets its node appear some time after it was switched on.</summary>
public sealed class Delay : Component
{
    private bool enableByScript;

    public float DelayTime { get; set; } = 1;

    protected override void OnEnable()
    {
        if (enableByScript)
            return;

        Node.SetActive(false);
        new Sequence().Wait(DelayTime).Call(DelayFunc).Run(this);
    }

    protected override void OnDisable() => enableByScript = false;

    private void DelayFunc()
    {
        enableByScript = true;
        Node.SetActive(true);
    }
}
