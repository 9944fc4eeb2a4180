namespace Varrowmede.Player;

// Topics of the record whose rules have not begun. Whoever builds one takes its line away and writes the method; the
// calls are in their places.
public sealed partial class UserData
{
    /// <summary>Looks whether the home base has an event of the day.</summary>
    partial void RefreshCitadelDaily();
}
