using Varrowmede.Data;
using Varrowmede.Engine;

namespace Varrowmede.Game.Tests.Data;

/// <summary>A host whose tables hold what the test writes into them.</summary>
public abstract class TablesTest : IDisposable
{
    private readonly Host host = new(new HostOptions { AssetFolder = "none" });
    private readonly Host.Scope scope;

    protected TablesTest() => scope = host.Enter();

    public void Dispose()
    {
        scope.Dispose();
        host.Dispose();
    }

    /// <summary>Fills tables, each from its key and its text. Spaces stand between the cells.</summary>
    protected static void Load(params (string Key, string Text)[] tables)
    {
        foreach (var (key, text) in tables)
            KTableManager.Instance.LoadOneTable(key, text.Replace(' ', '\t'));
        KTableManager.Instance.AfterTablesLoaded();
    }
}
