namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>Sound off while an advert plays, and on again after it.</summary>
    public sealed class UpdateAudioByAd : KGameEventBaseNoDefaultCreate<UpdateAudioByAd>
    {
        public bool on;

        public static UpdateAudioByAd Create(bool on) => Create(on, static (made, value) => made.on = value);
    }
}
