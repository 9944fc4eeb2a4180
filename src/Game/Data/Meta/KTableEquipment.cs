namespace Varrowmede.Data.Meta;

/// <summary>What each piece of equipment gives and costs. The item's row says its quality.</summary>
public sealed class KTableEquipment : KTable<int, KTableEquipment.Entry>
{
    public static string GetEquipmentPosName(EquipmentPos pos) => pos.ToString().ToLowerInvariant();

    public override void AfterTablesLoaded()
    {
        foreach (var piece in Entries)
            piece.Init();
    }

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public EquipmentPos Pos { get; init; }

        /// <summary>Ends the name of the figure of a hero who wears it, where there is such a figure.</summary>
        public string Model { get; init; } = "";

        /// <summary>The two base lines: their value at level 1 and what each further level adds.</summary>
        [Column("property_type{0}")] public HeroPropertyType[] PropertyType { get; } = new HeroPropertyType[2];
        [Column("property_base{0}")] public float[] PropertyBase { get; } = new float[2];
        [Column("property_grow{0}")] public float[] PropertyGrow { get; } = new float[2];

        /// <summary>Lines that begin at a quality.</summary>
        [Column("extra_property_type{0}")] public HeroPropertyType[] ExtraPropertyType { get; } = new HeroPropertyType[3];
        [Column("extra_property_value{0}")] public float[] ExtraPropertyValue { get; } = new float[3];
        [Column("extra_property_active_quality{0}")] public int[] ExtraPropertyActiveQuality { get; } = new int[3];
        [Column("extra_skill_id{0}"), Asset("skills/{0}")] public int[] ExtraSkillId { get; } = new int[1];
        [Column("extra_skill_active_quality{0}")] public int[] ExtraSkillActiveQuality { get; } = new int[1];

        /// <summary>What the step to quality 2, 3 and so on costs.</summary>
        [Column("quality_up_cost_coin{0}", First = 2)] public int[] QualityUpCostCoin { get; } = new int[6];
        [Column("quality_up_cost_item_id{0}", First = 2), RowOf<KTableItem>(IsDemand = true)] public int[] QualityUpCostItemId { get; } = new int[6];
        [Column("quality_up_cost_item_num{0}", First = 2)] public int[] QualityUpCostItemNum { get; } = new int[6];

        /// <summary>What refining draws from, and the quality from which it does.</summary>
        [RowOf<KTableEquipmentRefineMenu>] public int[] RefineDrop { get; } = new int[3];
        public int[] RefineLevel { get; } = new int[3];

        /// <summary>The base and extra lines in the order in which they are shown.</summary>
        public IReadOnlyList<EquipmentProperty> Properties { get; private set; } = [];

        public IReadOnlyList<EquipmentSkill> Skills { get; private set; } = [];

        public int UpgradeCost(int level) => KTableManager.GetEquipmentLevelUpByID(level)?.GetCostCoinByEquipmentPos(Pos) ?? 0;

        /// <summary>The skills that the piece gives at the quality of an item.</summary>
        public List<int> GetSkills(KTableItem.Entry item) =>
            [.. Skills.Where(skill => skill.RequiredQuality <= item.Quality).Select(skill => skill.SkillId)];

        /// <summary>Adds everything that a piece gives, refined lines included, to the sums.</summary>
        public void GetPropertyMerged(
            int level, int refineDropId, int seed, KTableItem.Entry item, float baseScale,
            Dictionary<HeroPropertyType, float> result)
        {
            foreach (var line in Properties.Concat(KTableEquipmentRefineMenu.Draw(refineDropId, seed)))
            {
                if (line.RequiredQuality > item.Quality)
                    continue;

                var value = line.GetValue(item.Quality, level);
                if (line.PropertyType == EquipmentPropertyType.BASE)
                    value *= baseScale + 1;
                result[line.Entry.Id] = result.GetValueOrDefault(line.Entry.Id) + value;
            }
        }

        internal void Init()
        {
            var lines = new List<EquipmentProperty>();
            for (var i = 0; i < PropertyType.Length; i++)
                Add(PropertyType[i], PropertyBase[i], PropertyGrow[i], -1, EquipmentPropertyType.BASE);
            for (var i = 0; i < ExtraPropertyType.Length; i++)
                Add(ExtraPropertyType[i], ExtraPropertyValue[i], 0, ExtraPropertyActiveQuality[i], EquipmentPropertyType.EXTRA);

            Properties = [.. lines.OrderBy(line => line.Entry.Order)];
            Skills = ExtraSkillId[0] == 0 ? [] : [new EquipmentSkill(ExtraSkillId[0], ExtraSkillActiveQuality[0])];

            void Add(HeroPropertyType type, float value, float grow, int quality, EquipmentPropertyType kind)
            {
                if (KTableManager.GetPropertyTypeByID(type) is { } property)
                    lines.Add(new EquipmentProperty(property, value, grow, quality, kind));
            }
        }
    }
}
