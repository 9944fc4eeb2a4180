using Varrowmede.Protocol;

namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>An item of a list was tapped.</summary>
    public sealed class OnBagItemSelected : KGameEventBaseNoDefaultCreate<OnBagItemSelected>
    {
        public bool selecting;
        public GameItem data = null!;

        /// <summary>Whose list it is; others don't care.</summary>
        public int owner;

        public static OnBagItemSelected Create(bool sel, GameItem icon, int owner) =>
            Create((sel, icon, owner), static (made, v) => (made.selecting, made.data, made.owner) = v);
    }
}
