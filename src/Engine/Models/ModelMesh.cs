using System.Numerics;
using System.Runtime.InteropServices;

namespace Varrowmede.Engine.Models;

/// <summary>One corner of a baked model, as the graphics card takes it.</summary>
/// <param name="Line">Outline width in hundredths; 0 belongs to the body.</param>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct ModelVertex(
    Vector3 Position, Vector3 Normal, Colour Colour, byte Joint, byte Line, byte Glow, byte Spare = 0);

/// <summary>A model as triangles, its outline among them.</summary>
public sealed record ModelMesh(ModelVertex[] Vertices, ushort[] Indices);
