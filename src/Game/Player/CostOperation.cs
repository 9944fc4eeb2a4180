namespace Varrowmede.Player;

/// <summary>
/// How an operation ended that has a price. A recorded lack counts, whatever the operation itself said.
/// </summary>
public readonly record struct CostOperation(CostOperation.Result Outcome, CostNotEnoughInfo CostNotEnoughInfo = default)
{
    public enum Result
    {
        OK,
        COST_NOT_ENOUGH,
        EXCEPTION,
    }

    public static CostOperation Ok => default;

    /// <summary>The request makes no sense, such as an upgrade of what is not there.</summary>
    public static CostOperation Exception => new(Result.EXCEPTION);

    public Result OperationResult => CostNotEnoughInfo.LackCount > 0 ? Result.COST_NOT_ENOUGH : Outcome;

    public bool Is(Result result) => OperationResult == result;
}
