/*
 * Checks the pools for plain objects, lists and nodes, and the cache that reuses rows. Build is
 * the template's maker and counts its calls in built, so a test can tell a reused node from a new
 * one. Pooled nodes hang on a pool made from the fixture's Owner, and their age advances with
 * Tick.
 */
using Varrowmede.Engine.Pools;
using Varrowmede.Engine.Timing;

namespace Varrowmede.Engine.Tests;

public sealed class PoolTests : HostFixture
{
    private int built;

    [Fact]
    public void Plain_objects_come_back_last_first_and_only_once()
    {
        var (a, b) = (SharedObjectPool.Get<Marble>(), SharedObjectPool.Get<Marble>());
        SharedObjectPool.Return(a);
        SharedObjectPool.Return(b);
        // The second return is logged and dropped. Were it kept, the next two calls of Get would
        // both hand out b. Returning null passes without a message.
        SharedObjectPool.Return(b);
        SharedObjectPool.Return(null);
        Assert.Equal(["return same object multi times"], Logged);
        Assert.Same(b, SharedObjectPool.Get<Marble>());
        Assert.Same(a, SharedObjectPool.Get<Marble>());
        // WillReuse runs on the very first Get too, hence the leading reuse.
        Assert.Equal(" reuse return reuse", a.Calls);
    }

    [Fact]
    public void Lent_lists_are_empty_and_go_back_together()
    {
        List<int> first;
        using (var lists = AutoReleaseListPool<int>.Create())
        {
            first = lists.GetList();
            first.Add(1);
            Assert.NotSame(first, lists.GetList());
        }

        using var again = AutoReleaseListPool<int>.Create();
        // Both lists are fetched because the order in which they come back is left open. The 1
        // added before must be gone.
        Assert.Contains(first, new[] { again.GetList(), again.GetList() });
        Assert.Empty(first);
    }

    [Fact]
    public void Nodes_wait_in_their_pool_until_they_are_fetched_or_too_old()
    {
        var pool = Owner.AddObjPool("unit_pool");
        Assert.Equal("__UNIT_POOL__", pool.Node.Name);
        pool.MaxSize = 2;
        pool.DestroyTimeAfterRecycle = 10;
        var template = new Template("stone", Build);
        pool.Preload<ReuseableGameObj>(template, 2);

        // Two stones come from the preload, the third has to be built.
        var stones = Enumerable.Range(0, 3).Select(_ => pool.Fetch<ReuseableGameObj>(template)).ToList();
        Assert.Equal(3, built);
        Assert.True(stones[0].Node.IsActive);

        var moves = 0;
        // The tween would run for a second; recycling its owner stops it, so a single call is
        // counted despite the tick.
        Tween.Of(0f, 1, 1, _ => moves++).Run(stones[0]);
        pool.Recycle(stones[0].Node);
        // Recycling the same stone twice must not take up two places. Otherwise the limit of 2
        // would be reached early and stones[1] destroyed in place of stones[2].
        pool.Recycle(stones[0]);
        pool.Recycle(stones[1]);
        pool.Recycle(stones[2]);
        Tick(1);
        Assert.Equal(1, moves);
        Assert.Equal([true, true, false], stones.Select(stone => stone.IsAlive));
        // Nodes come back in the order they were recycled, unlike the plain objects above.
        Assert.Same(stones[0], pool.Fetch<ReuseableGameObj>(template));

        // 800 ticks are 16 seconds, past the limit of 10. The waiting stone is destroyed, while
        // the fetched one is out of the pool and lives on.
        Tick(800);
        Assert.Equal([true, false], stones.Take(2).Select(stone => stone.IsAlive));
    }

    [Fact]
    public void A_missing_template_gives_a_stand_in()
    {
        var pool = Owner.AddObjPool("pool");
        Assert.True(pool.Fetch<ReuseableGameObj>("no/such/thing").IsActive);
        Assert.Contains("Cannot load game obj no/such/thing", Logged);
    }

    [Fact]
    public void Rows_are_reused_and_the_spare_ones_hidden()
    {
        var list = new Node("list");
        var row = new Template("row", Build).Build(list).Add<Row>();
        var stranger = new Node("stranger", list);
        var cache = new ComponentEasyCache<Row, string>(row) { ClearRoot = true };
        Assert.Empty(cache.GetActiveComponent());
        Assert.Equal(["cache is not init"], Logged);

        // Four entries need three rows, since the row refused for "skip" is used again for "b".
        // The given row serves as the first, and ClearRoot removes the stranger.
        cache.Display(["a", "skip", "b", "c"], list, Show);
        Assert.Equal(["a", "b", "c"], cache.SelectActive(shown => shown.Text));
        Assert.False(stranger.IsAlive);
        Assert.Same(row, cache.Caches![0]);

        cache.Display(["d", "skip"], list, Show);
        Assert.Equal(["d"], cache.SelectActive(shown => shown.Text));
        Assert.Equal(3, built);

        static bool Show(Row row, string text, int index)
        {
            row.Text = text;
            return text != "skip";
        }
    }

    private Node Build(Node parent)
    {
        built++;
        var node = new Node("built", parent);
        // The first row of the list gets its component from the test itself, so it is added here
        // from the second on.
        if (parent.Name == "list" && built > 1)
            node.Add<Row>();
        return node;
    }

    private sealed class Row : Component
    {
        public string Text { get; set; } = "";
    }

    private sealed class Marble : IPooledObject
    {
        public string Calls { get; private set; } = "";

        public void WillReuse() => Calls += " reuse";

        public void WillReturn() => Calls += " return";
    }
}
