/*
 * Holds an outcome whose success is read from the error text alone, so the factories for cancel
 * and failure replace an empty text with a default.
 */
namespace Varrowmede.Runtime;

/// <summary>How an operation of the platform ended, such as a sign-in.</summary>
public readonly record struct ActionResult(string? Error, bool Cancel, IReadOnlyDictionary<string, object>? Data = null)
{
    private const string ListKey = "data";

    public bool Succ => string.IsNullOrEmpty(Error);

    /// <summary>
    /// Null without data, without the key, or when another type lies under it.
    /// </summary>
    public IReadOnlyList<object>? ListData => Data?.GetValueOrDefault(ListKey) as IReadOnlyList<object>;

    public static ActionResult SuccessResult() => default;

    public static ActionResult CancelResult(string? error) =>
        new(string.IsNullOrEmpty(error) ? "User_Cancel" : error, true);

    public static ActionResult FailResult(string? error) =>
        new(string.IsNullOrEmpty(error) ? "Unknown_Failed" : error, false);

    /// <summary>
    /// Copies the entries first, so the result it is called on keeps its own data.
    /// </summary>
    public ActionResult WithListData(IReadOnlyList<object> list) =>
        this with { Data = new Dictionary<string, object>(Data ?? new Dictionary<string, object>()) { [ListKey] = list } };
}
