using System.Globalization;
using Varrowmede.Meta.Popups;

namespace Varrowmede.Data.Meta;

/// <summary>Which dialogs try to open by themselves, on which occasion and in which order.</summary>
public sealed class KTablePopDialog : KTable<int, KTablePopDialog.Entry>
{
    /// <summary>Adds the lessons, which come first on every occasion, and the tests. Their ids are 0 to -15.</summary>
    public override void AfterTablesLoaded()
    {
        var id = 0;
        foreach (var occasion in PopupConfig.PopupConditionMap.Keys)
        {
            Add(id--, "intro_" + occasion, "Main_Intro_Dialog", occasion, "1", "-1");
            Add(id--, "test_" + occasion, "Main_Test_Dialog", occasion, "0", "0");
        }
    }

    private void Add(int id, string name, string dialog, string occasion, string eat, string order) =>
        LoadOneEntry(id, new Dictionary<string, string>
        {
            ["id"] = id.ToString(CultureInfo.InvariantCulture),
            ["name"] = name,
            ["dialog"] = dialog,
            ["condition"] = occasion,
            ["eat"] = eat,
            ["dialog_order"] = order,
        });

    public sealed class Entry : KTableEntry
    {
        public int Id { get; init; }
        public string Name { get; init; } = "";
        public string Dialog { get; init; } = "";

        /// <summary>The occasion.</summary>
        public string Condition { get; init; } = "";

        /// <summary>0: the next one is tried too; 1: it ends the chain; 2: tried only while nothing was shown.</summary>
        public int Eat { get; init; }
        public int DialogOrder { get; init; }
    }
}
