/*
 * Builds a shader program from two sources embedded in the assembly and sets its uniforms by name.
 * The Set overloads end in one private method that looks a location up once and remembers it.
 * Uniforms go to the program in use, so Use must come before Set and SetTexture.
 */
using System.Numerics;
using Raylib_cs;

namespace Varrowmede.Engine.Raylib.Scene;

/// <summary>A shader from the files beside this one, with its uniforms by name.</summary>
internal sealed unsafe class ShaderProgram : IDisposable
{
    private readonly Dictionary<string, int> locations = [];
    private readonly uint id;

    /// <param name="defines">Names that switch pieces of the sources on.</param>
    public ShaderProgram(string vertex, string fragment, params ReadOnlySpan<string> defines)
    {
        using var vertexCode = new AnsiBuffer(Source(vertex, defines));
        using var fragmentCode = new AnsiBuffer(Source(fragment, defines));
        id = Rlgl.LoadShaderCode(vertexCode.AsPointer(), fragmentCode.AsPointer());
    }

    public void Use() => Rlgl.EnableShader(id);

    public void Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4, 1);

    public void Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3, 1);

    public void Set(string name, Vector2 value) => Set(name, &value, ShaderUniformDataType.Vec2, 1);

    public void Set(string name, int value) => Set(name, &value, ShaderUniformDataType.Int, 1);

    public void Set(string name, ReadOnlySpan<Vector4> values)
    {
        fixed (Vector4* first = values)
            Set(name, first, ShaderUniformDataType.Vec4, values.Length);
    }

    /// <summary>Binds a texture to one of the slots 0, 1, 2... and tells the shader.</summary>
    public void SetTexture(string name, uint texture, int slot)
    {
        Rlgl.ActiveTextureSlot(slot);
        Rlgl.EnableTexture(texture);
        // Slot 0 becomes active again, so that later code which binds a texture without choosing a
        // slot does not replace this one.
        Rlgl.ActiveTextureSlot(0);
        Set(name, slot);
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(id);

    private static string Source(string file, ReadOnlySpan<string> defines)
    {
        using var stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream(file)!;
        var source = new StreamReader(stream).ReadToEnd();
        // GLSL wants #version before all else, so the defines go in after the first line. Each is
        // inserted at the same place, which reverses them: FADE, VEIL puts VEIL on top.
        var start = source.IndexOf('\n') + 1;
        foreach (var define in defines)
            source = source.Insert(start, $"#define {define}\n");
        return source;
    }

    private void Set(string name, void* value, ShaderUniformDataType type, int count)
    {
        if (!locations.TryGetValue(name, out var location))
        {
            using var text = new AnsiBuffer(name);
            // A name the program does not use gives -1, which is remembered too; OpenGL ignores
            // values set there.
            locations[name] = location = Rlgl.GetLocationUniform(id, text.AsPointer());
        }

        Rlgl.SetUniform(location, value, (int)type, count);
    }
}
