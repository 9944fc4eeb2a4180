using Varrowmede.Protocol.Api;

namespace Varrowmede.Platform;

/// <summary>
/// What the game asks of the server that its own program runs. It can't be a request, because that could come from anybody. Tests
/// and players of other servers have none, and learn nothing here.
/// </summary>
public sealed class OwnServer
{
    private Queue<FileV2>? guests;

    /// <summary>Finds the players of this machine whom a device still opens, but for the account that is named.</summary>
    public Func<string, IEnumerable<FileV2>> FindGuests { get; set; } = _ => [];

    /// <summary>Lets a device open an account: takes the device's id and the account's.</summary>
    public Action<string, string> LetIn { get; set; } = (_, _) => { };

    /// <summary>Tells once where a damaged database was set aside.</summary>
    public Func<string?> TakeSetAside { get; set; } = () => null;

    /// <summary>The next one who may be sitting here. Null: it is nobody who was here before.</summary>
    public FileV2? NextGuest(string accountId)
    {
        guests ??= new Queue<FileV2>(FindGuests(accountId));
        return guests.TryDequeue(out var guest) ? guest : null;
    }

    public void GoOnAs(FileV2 guest)
    {
        guests!.Clear();
        LetIn(KPlatformUtils.GetUUID(), guest.UserId);
    }
}
