using System.Numerics;
using Varrowmede.Player;
using Varrowmede.Ui.Counters;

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

    /// <summary>Fly icons of an item from one place on the screen to another.</summary>
    public sealed class PlayFlyItem : KGameEventBaseNoDefaultCreate<PlayFlyItem>
    {
        public int count;
        public int itemId;
        public Vector2 startPos;
        public Vector2 endPos;
        public FlyCurveType curve;

        /// <summary>They shrink on their way.</summary>
        public bool isFadeAway;

        public static PlayFlyItem Create(
            int count, int itemId, Vector2 startPos, Vector2 endPos, FlyCurveType curve, bool isFadeAway) => Create(
            (count, itemId, startPos, endPos, curve, isFadeAway),
            static (made, v) =>
                (made.count, made.itemId, made.startPos, made.endPos, made.curve, made.isFadeAway) = v);
    }

    /// <summary>Fly whatever is to be seen from one place on the screen to another.</summary>
    public sealed class FlySceneObject : KGameEventBaseNoDefaultCreate<FlySceneObject>
    {
        public SceneFlight flight = null!;

        public static FlySceneObject Create(SceneFlight flight) =>
            Create(flight, static (made, value) => made.flight = value);
    }
}
