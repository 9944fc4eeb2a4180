namespace Varrowmede.Runtime.Events;

/// <summary>Wishes about messages that the system shows while the game is closed.</summary>
public static class NotificationEvents
{
    /// <summary>A building has begun something; the player may want to hear when it is done.</summary>
    /// <param name="CostTime">Seconds.</param>
    /// <param name="Timing">What it is: building_lvup, forging or tech_lvup.</param>
    public sealed record BuildingRelated(int BuildingId, int CostTime, string Timing) : IGameEvent;

    /// <summary>Ask the player whether he wants them, if this is a good moment.</summary>
    public sealed class RequestAuthorization : KGameEventBase<RequestAuthorization>
    {
        public Type type;

        /// <summary>What they would be about.</summary>
        public string requestId = "";

        /// <summary>The pop-up that is to go on afterwards.</summary>
        public string continuePopDialogName = "";

        public enum Type
        {
            Setting,
            ByNotificationId,
        }

        public static RequestAuthorization Create(Type type, string requestId, string continuePopDialogName = "") => Create(
            (type, requestId, continuePopDialogName),
            static (made, v) => (made.type, made.requestId, made.continuePopDialogName) = v);
    }
}
