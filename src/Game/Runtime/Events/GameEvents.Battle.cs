namespace Varrowmede.Runtime.Events;

public static partial class GameEvents
{
    /// <summary>A battle's screen has just opened.</summary>
    public sealed class EnterBattle : KGameEventBase<EnterBattle>;

    public sealed class ShowEditor : KGameEventBase<ShowEditor>;

    /// <summary>Take up the battle that was saved last.</summary>
    public sealed class DebugRestore : KGameEventBase<DebugRestore>;

    /// <summary>Show a "+N" for a currency that was picked up.</summary>
    public sealed class ShowCurrencyCollectTips : KGameEventBaseNoDefaultCreate<ShowCurrencyCollectTips>
    {
        public int itemType;
        public int addNum;

        public static ShowCurrencyCollectTips Create(int itemType, int addNum) =>
            Create((itemType, addNum), static (made, v) => (made.itemType, made.addNum) = v);
    }
}
