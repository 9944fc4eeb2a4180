namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Icons are on their way to the counter of an item, which waits for them.</summary>
    public sealed class UserResSyncPause : KGameEventBase<UserResSyncPause>
    {
        public int itemId;

        public static UserResSyncPause Create(int type) => Create(type, static (made, value) => made.itemId = value);
    }

    /// <summary>The first icon has arrived: the counter runs to the present count.</summary>
    public sealed class UserResSyncResume : KGameEventBase<UserResSyncResume>
    {
        public int itemId;
        public float syncTime;

        public static UserResSyncResume Create(int type, float syncTime) =>
            Create((type, syncTime), static (made, v) => (made.itemId, made.syncTime) = v);
    }
}
