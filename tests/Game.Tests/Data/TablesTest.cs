using Varrowmede.Data;

namespace Varrowmede.Game.Tests.Data;

/// <summary>Base of tests whose tables hold only what the test writes into them.</summary>
public abstract class TablesTest : HostTest
{
    /// <summary>Fills tables, each from its key and its text. Spaces stand between the cells.</summary>
    protected static void Load(params (string Key, string Text)[] tables)
    {
        foreach (var (key, text) in tables)
            KTableManager.Instance.LoadOneTable(key, text.Replace(' ', '\t'));
        KTableManager.Instance.AfterTablesLoaded();
    }
}
