using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Tells the graphics card how a vertex is laid out, one attribute after the other.</summary>
internal sealed class VertexLayout(int stride)
{
    private const int GlByte = 0x1401;
    private const int GlFloat = 0x1406;

    private uint index;
    private int offset;

    public VertexLayout Floats(int count) => Add(count, GlFloat, false, count * sizeof(float));

    /// <summary>Four bytes, as shares from 0 to 1 or as they are.</summary>
    public VertexLayout Bytes(bool asShares) => Add(4, GlByte, asShares, 4);

    private VertexLayout Add(int count, int type, bool asShares, int size)
    {
        Rlgl.SetVertexAttribute(index, count, type, asShares, stride, offset);
        Rlgl.EnableVertexAttribute(index++);
        offset += size;
        return this;
    }
}
