using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Room on the graphics card for quads of four corners each, which are sent anew for every picture.</summary>
internal sealed unsafe class QuadBuffer<TCorner> : IDisposable
    where TCorner : unmanaged
{
    private readonly uint array = Rlgl.LoadVertexArray();
    private readonly uint corners;
    private readonly uint indices;

    /// <param name="size">How many quads it holds, at most 16384.</param>
    /// <param name="describe">Tells what a corner consists of.</param>
    public QuadBuffer(int size, Action<VertexLayout> describe)
    {
        Rlgl.EnableVertexArray(array);
        corners = Rlgl.LoadVertexBuffer(null, size * 4 * sizeof(TCorner), true);
        describe(new VertexLayout(sizeof(TCorner)));
        ReadOnlySpan<int> triangles = [0, 1, 2, 0, 2, 3];
        var order = new ushort[size * 6];
        for (var i = 0; i < order.Length; i++)
            order[i] = (ushort)(i / 6 * 4 + triangles[i % 6]);
        fixed (ushort* first = order)
            indices = Rlgl.LoadVertexBufferElement(first, order.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Puts other quads in the place of the present ones.</summary>
    public void Fill(ReadOnlySpan<TCorner> quads)
    {
        Rlgl.EnableVertexArray(array);
        fixed (TCorner* first = quads)
            Rlgl.UpdateVertexBuffer(corners, first, quads.Length * sizeof(TCorner), 0);
    }

    /// <summary>Draws some of the quads that were sent last.</summary>
    public void Draw(int first, int count) => Rlgl.DrawVertexArrayElements(first * 6, count * 6, null);

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(corners);
        Rlgl.UnloadVertexBuffer(indices);
    }
}
