using Varrowmede.Engine;
using Varrowmede.Protocol;

namespace Varrowmede.Battle.Scene.Modes;

/// <summary>A battle of the old road: a chapter from its first level to its last, by day or by night.</summary>
public sealed class BattleGameDataChapter(GameMode mode) : BattleGameDataChapterlike
{
    private BattleSerializedDataChapter state = new();

    public override GameMode GameMode => mode;

    public override BattleSerializedDataChapter SerializedDataChapter => state;

    public override BattleScene AttachScene(Node node) => node.Add<BattleSceneChapter>();

    public override string Serialize() => KProto.FormatEnumAsInt(state);

    protected override void DeserializeData(string text) => state = KProto.Parse<BattleSerializedDataChapter>(text);
}
