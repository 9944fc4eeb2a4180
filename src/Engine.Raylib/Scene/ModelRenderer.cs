/*
 * Uploads baked models to the graphics card and draws their batches instanced, with shaders chosen
 * by pass. Prepare starts a bake on a worker thread; the model's first draw takes that result,
 * waiting if need be, and turns it into a vertex array that is kept until Forget. Draw handles
 * solid batches first, then each veiled one twice. The dictionaries have no lock, so Prepare,
 * Forget and Draw belong on one thread.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Varrowmede.Engine.Models;
using Varrowmede.Engine.Scene;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>Draws all instances of a model in one call, or a few when there are many.</summary>
internal sealed unsafe class ModelRenderer(ModelBaker baker) : IDisposable
{
    /// <summary>Size of the shader's array of poses.</summary>
    private const int MaxVectors = 960;

    private readonly Dictionary<ModelData, Task<ModelMesh>> baking = [];
    private readonly Dictionary<ModelData, Mesh> meshes = [];
    private readonly Dictionary<ModelPass, ShaderProgram> shaders = [];

    /// <summary>Begins to bake a model on another thread, so that its first picture waits less.</summary>
    public void Prepare(ModelData model) => baking[model] = Task.Run(() => baker.Bake(model));

    /// <summary>Frees what was baked. A model that is still seen is baked again.</summary>
    public void Forget()
    {
        foreach (var mesh in meshes.Values)
            mesh.Dispose();
        meshes.Clear();
        // Bakes still running are not cancelled: their tasks are only dropped here, and the
        // results go unused.
        baking.Clear();
    }

    public int Draw(List<ModelBatch> batches, in View view, SceneLight light)
    {
        var calls = 0;
        foreach (var batch in batches)
        {
            if (!batch.Pass.HasFlag(ModelPass.Veiled))
                calls += Draw(batch, view, light);
        }

        // Veiled batches blend with what is already in the picture, so they have to come after the
        // solid ones.
        foreach (var batch in batches)
        {
            if (batch.Pass.HasFlag(ModelPass.Veiled))
                calls += DrawVeiled(batch, view, light);
        }

        return calls;
    }

    public void Dispose()
    {
        Forget();
        foreach (var shader in shaders.Values)
            shader.Dispose();
    }

    /// <summary>
    /// Twice: first only the depth, so that of all layers of a figure the nearest shines through once.
    /// </summary>
    private int DrawVeiled(ModelBatch batch, in View view, SceneLight light)
    {
        if (batch.Count == 0)
            return 0;

        // With the colours masked, this pass leaves only depth behind. The next repeats the same
        // geometry, so just the nearest layer matches the stored depth and is blended; this relies
        // on a depth test that lets equal depths pass.
        Rlgl.ColorMask(false, false, false, false);
        var calls = Draw(batch, view, light);
        Rlgl.ColorMask(true, true, true, true);
        return calls + Draw(batch, view, light);
    }

    private int Draw(ModelBatch batch, in View view, SceneLight light)
    {
        if (batch.Count == 0)
            return 0;

        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        GlState.Cull(batch.Pass.HasFlag(ModelPass.Mirrored));
        if (batch.Pass.HasFlag(ModelPass.Veiled))
            GlState.BlendPremultiplied();
        else
            Rlgl.DisableColorBlend();

        var shader = ShaderOf(batch.Pass);
        shader.Use();
        shader.Set("view", view.ForShader);
        shader.Set("stride", batch.Stride);
        shader.Set("sun", new Vector4(-Vector3.Normalize(light.Direction), light.Intensity));
        shader.Set("shade", light.Shade.Rgb);
        shader.Set("flashColour", light.Flash.Rgb);
        var mesh = MeshOf(batch.Model);
        Rlgl.EnableVertexArray(mesh.Array);

        var calls = 0;
        // An instance takes Stride vectors of the array: a stride of 40 gives 960 / 40 = 24
        // instances a call, so 50 instances need calls of 24, 24 and 2. Stride must lie from 1 to
        // 960 for the loop to advance.
        var most = MaxVectors / batch.Stride;
        for (var first = 0; first < batch.Count; first += most, calls++)
        {
            var count = Math.Min(most, batch.Count - first);
            shader.Set("poses", batch.Vectors.Slice(first * batch.Stride, count * batch.Stride));
            Rlgl.DrawVertexArrayElementsInstanced(0, mesh.Count, null, count);
        }

        return calls;
    }

    private ShaderProgram ShaderOf(ModelPass pass)
    {
        // Mirroring only changes the culling, so a mirrored pass shares the program of its
        // unmirrored twin.
        pass &= ~ModelPass.Mirrored;
        if (!shaders.TryGetValue(pass, out var shader))
        {
            List<string> defines = [];
            if (pass.HasFlag(ModelPass.Dissolving))
                defines.Add("FADE");
            if (pass.HasFlag(ModelPass.Veiled))
                defines.Add("VEIL");
            shaders[pass] = shader = new ShaderProgram("model.vs", "model.fs", CollectionsMarshal.AsSpan(defines));
        }

        return shader;
    }

    private Mesh MeshOf(ModelData model)
    {
        // Result waits for a bake still under way and throws if it failed. The entry is gone by
        // then, so the next draw bakes the model on the spot.
        if (!meshes.TryGetValue(model, out var mesh))
            meshes[model] = mesh = new Mesh(baking.Remove(model, out var baked) ? baked.Result : baker.Bake(model));
        return mesh;
    }

    private sealed class Mesh : IDisposable
    {
        private readonly uint vertices;
        private readonly uint indices;

        public Mesh(ModelMesh mesh)
        {
            Count = mesh.Indices.Length;
            Array = Rlgl.LoadVertexArray();
            // Bound before the buffers are made, since the array records the attributes and the
            // index buffer; drawing then needs only the array.
            Rlgl.EnableVertexArray(Array);
            fixed (ModelVertex* first = mesh.Vertices)
                vertices = Rlgl.LoadVertexBuffer(first, mesh.Vertices.Length * sizeof(ModelVertex), false);
            // The offsets come to 0, 12, 24 and 28, which must agree with the layout of
            // ModelVertex.
            new VertexLayout(sizeof(ModelVertex)).Floats(3).Floats(3).Bytes(asShares: true).Bytes(asShares: false);
            fixed (ushort* first = mesh.Indices)
                indices = Rlgl.LoadVertexBufferElement(first, mesh.Indices.Length * sizeof(ushort), false);
            Rlgl.DisableVertexArray();
        }

        public uint Array { get; }

        public int Count { get; }

        public void Dispose()
        {
            Rlgl.UnloadVertexArray(Array);
            Rlgl.UnloadVertexBuffer(vertices);
            Rlgl.UnloadVertexBuffer(indices);
        }
    }
}
