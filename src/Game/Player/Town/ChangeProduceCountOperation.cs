namespace Varrowmede.Player.Town;

/// <summary>
/// How a change of an order at the forge ended. A recorded lack counts, whatever the operation itself said.
/// </summary>
public readonly record struct ChangeProduceCountOperation(
    ChangeProduceCountOperation.Result Outcome, CostNotEnoughInfo CostNotEnoughInfo = default)
{
    public enum Result
    {
        OK,
        COST_NOT_ENOUGH,
        EXCEPTION,

        /// <summary>The order would be too large.</summary>
        PRODUCER_FULL,

        /// <summary>What would come back does not fit.</summary>
        STORAGE_FULL,
    }

    public Result OperationResult => CostNotEnoughInfo.LackCount > 0 ? Result.COST_NOT_ENOUGH : Outcome;

    public static implicit operator ChangeProduceCountOperation(Result result) => new(result);

    public bool Is(Result result) => OperationResult == result;
}
