using Varrowmede.Engine;
using Varrowmede.Engine.Ui;

namespace Varrowmede.Data.Meta;

/// <summary>The qualities of items: their names, colours, frames and refining costs.</summary>
public sealed class KTableEquipmentQualityUp : KTable<int, KTableEquipmentQualityUp.Entry>
{
    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";

        /// <summary>Raises the base numbers of equipment by this share.</summary>
        public float PropertyScale { get; init; }
        [TextId] public string Title { get; init; } = "";

        /// <summary>The upper and the lower colour of names.</summary>
        public string[] LotteryColor { get; } = new string[2];
        [Asset] public string QualityFrame { get; init; } = "";
        [Asset] public string EquippedIcon { get; init; } = "";
        [Asset] public string QualityLine { get; init; } = "";

        /// <summary>The frame of everything but equipment and weapons.</summary>
        [Asset] public string FragmentQualityFrame { get; init; } = "";
        [Asset] public string GameDialogQualityFrame { get; init; } = "";

        /// <summary>How many stars; outside 1 to 5 none is shown.</summary>
        public int QualityFlag { get; init; }
        [Asset("effects/{0}")] public string DropEffect { get; init; } = "";
        [Asset("effects/{0}")] public string WeaponDropEffect { get; init; } = "";
        [Asset] public string DropHintBg { get; init; } = "";
        public int RefineCostCoin { get; init; }
        [RowOf<KTableItem>(IsDemand = true)] public int RefineCostItemId { get; init; }
        public int RefineCostItemNum { get; init; }
        public string RefineTipsQuality { get; init; } = "";

        /// <summary>Wraps a name, {0}, in the style of the quality.</summary>
        public string FontMaterial { get; init; } = "";
        public int Enabled { get; init; }

        /// <summary>Paints a text in the colours of the quality.</summary>
        public void SetupQualityText(Text text)
        {
            Colour.TryParse(LotteryColor[0], out var head);
            Colour.TryParse(LotteryColor[1], out var foot);
            (text.Colour, text.LowColour) = (head, foot);
        }
    }
}
