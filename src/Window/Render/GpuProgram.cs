/*
 * Compiles a vertex and a fragment shader into one program and feeds it values by uniform name.
 * The constructor assembles both texts and throws if they do not compile; afterwards a caller
 * starts with Use and chains Set and Texture on the object that each returns. OpenGL sends
 * uniforms to the program in use, so Use has to come first. Texture slots are dealt out in the
 * order of the Texture calls and start again from 0 at each Use.
 */
using System.Numerics;
using System.Text;
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>A shader program and its uniforms by name. Names that the compiler has removed are ignored.</summary>
internal sealed unsafe class GpuProgram : IDisposable
{
    private readonly Dictionary<string, int> m_places = [];
    private readonly uint m_id;
    private int m_nextTexture;

    /// <param name="read">Returns the text of a shader file by its name</param>
    /// <param name="defines">Lines that stand before both shaders, to cut them</param>
    public GpuProgram(Func<string, string> read, string vertex, string fragment, string defines)
    {
        byte[] v = Source(read, vertex, defines), f = Source(read, fragment, defines);
        fixed (byte* vertexCode = v)
        fixed (byte* fragmentCode = f)
            m_id = Rlgl.LoadShaderCode((sbyte*)vertexCode, (sbyte*)fragmentCode);
        if (m_id == 0 || m_id == Rlgl.GetShaderIdDefault())
            throw new InvalidDataException($"The shader {vertex} with {fragment} does not compile; the log says where");
    }

    /// <summary>
    /// GLSL wants the version line first, so the defines come after it, and safe.glsl stands ahead
    /// of a fragment shader's own text. An included file is pasted in whole without being searched,
    /// so an #include inside it is not resolved. The zero at the end closes the string for the
    /// native compiler.
    /// </summary>
    private static byte[] Source(Func<string, string> read, string name, string defines)
    {
        var text = new StringBuilder("#version 330\n").Append(defines);
        if (name.EndsWith(".frag", StringComparison.Ordinal))
            text.Append(read("safe.glsl"));
        foreach (var line in read(name).Split('\n'))
            text.Append(line.StartsWith("#include ", StringComparison.Ordinal) ? read(line[9..].Trim()) : line).Append('\n');
        return Encoding.UTF8.GetBytes(text.Append('\0').ToString());
    }

    private int Place(string name)
    {
        // A missing uniform is remembered too, as a negative place, so its name is looked up only
        // once.
        if (m_places.TryGetValue(name, out var place))
            return place;
        fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0'))
            place = Rlgl.GetLocationUniform(m_id, (sbyte*)text);
        return m_places[name] = place;
    }

    public GpuProgram Use()
    {
        Rlgl.EnableShader(m_id);
        m_nextTexture = 0;
        return this;
    }

    private GpuProgram Set(string name, void* value, ShaderUniformDataType type, int count = 1)
    {
        var place = Place(name);
        if (place >= 0)
            Rlgl.SetUniform(place, value, (int)type, count);
        return this;
    }

    public GpuProgram Set(string name, float value) => Set(name, &value, ShaderUniformDataType.Float);
    public GpuProgram Set(string name, int value) => Set(name, &value, ShaderUniformDataType.Int);
    public GpuProgram Set(string name, bool value) => Set(name, value ? 1 : 0);
    public GpuProgram Set(string name, Vector2 value) => Set(name, &value, ShaderUniformDataType.Vec2);
    public GpuProgram Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3);
    public GpuProgram Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4);

    public GpuProgram Set(string name, ReadOnlySpan<Vector4> values)
    {
        // An empty span sends nothing and leaves the old values in the shader, which is why
        // Lamps.Set passes the count separately.
        fixed (Vector4* first = values)
            return values.IsEmpty ? this : Set(name, first, ShaderUniformDataType.Vec4, values.Length);
    }

    public GpuProgram Set(string name, in Matrix4x4 value)
    {
        var place = Place(name);
        // System.Numerics keeps the translation in the fourth row, Raylib in the fourth column;
        // hence the transpose.
        if (place >= 0)
            Rlgl.SetUniformMatrix(place, Matrix4x4.Transpose(value));
        return this;
    }

    public GpuProgram Texture(string name, uint texture, bool cube = false)
    {
        var place = Place(name);
        // Leaves before a slot is taken, so that a removed sampler uses none up.
        if (place < 0)
            return this;
        var slot = m_nextTexture++;
        Rlgl.ActiveTextureSlot(slot);
        if (cube)
            Rlgl.EnableTextureCubemap(texture);
        else
            Rlgl.EnableTexture(texture);
        return Set(name, slot);
    }

    public void Dispose() => Rlgl.UnloadShaderProgram(m_id);
}
