using System.Globalization;
using Varrowmede.Protocol;

namespace Varrowmede.Player.Town;

public enum ProducerState
{
    Idle,

    /// <summary>Everything is made and waits to be collected.</summary>
    Finished,
    Producing,
}

/// <summary>What a building makes and how far it is at this moment. Ask again for the next one.</summary>
public readonly record struct ProduceInfo(
    int productId, int total, int produced, float timeToNextRelease, int eachCostTime, CreatingType createType)
{
    public const int INVALID_ID = -1;

    public static ProduceInfo Empty => new(INVALID_ID, 0, 0, 0, 0, CreatingType.Item);

    public bool IsEmpty => productId == INVALID_ID;

    public ProducerState State => total == 0 || IsEmpty ? ProducerState.Idle
        : produced < total ? ProducerState.Producing
        : ProducerState.Finished;

    public int Left => total - produced;

    public int SecToNextRelease => (int)MathF.Floor(timeToNextRelease);

    /// <summary>How much of the present unit is done, from 0 to 1. Not for producers of currencies.</summary>
    public float PercentageToNextRelease => State == ProducerState.Producing
        ? (eachCostTime - timeToNextRelease) / eachCostTime
        : 1;

    /// <summary>Seconds until the whole order is done; 0 or less when it is.</summary>
    public int TotalRemainTime => total < 1 ? 0 : SecToNextRelease + (eachCostTime * (Left - 1));

    public float PercentageTotal =>
        (eachCostTime - timeToNextRelease + (eachCostTime * produced)) / (eachCostTime * total);

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"id:{productId}: {produced}/{total} {timeToNextRelease}s");
}
