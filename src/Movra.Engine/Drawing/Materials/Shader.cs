using System.Numerics;
using System.Text;
using Movra.Engine.Assets;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// A program for the graphics device that colours what is drawn, together with its settings for blending, culling and
/// depth. It is compiled when first used. Without a window, only its name and settings exist.
/// </summary>
public sealed unsafe class Shader : Asset
{
    /// <summary>The texture that is drawn. Its colours are multiplied by <see cref="MainColor"/>.</summary>
    public static readonly ShaderProperty MainTexture = "_MainTex";
    public static readonly ShaderProperty MainColor = "_Color";
    public static readonly ShaderProperty World = "world";

    private static readonly ShaderProperty s_tintColor = "_TintColor";
    private static readonly ShaderProperty s_textureTransform = "_MainTex_ST";
    private static readonly ShaderProperty s_fade = "_Fade";

    private readonly string _vertexSource;
    private readonly string _fragmentSource;
    private readonly List<Uniform?> _uniforms = [];
    private GpuHandle? _program;
    private int _slotCount;
    private int _globalsVersion;

    /// <summary>
    /// Creates a shader from GLSL sources without the version line. They can use everything declared in common.glsl,
    /// and their vertex attributes use the slots in <see cref="VertexAttribute"/>.
    /// </summary>
    public Shader(string name, string vertex, string fragment)
    {
        Name = name;
        _vertexSource = vertex;
        _fragmentSource = fragment;
    }

    public int RenderQueue { get; init; } = 2000;

    public BlendKind Blend { get; init; }

    public CullKind Cull { get; init; } = CullKind.Back;

    public bool DepthTest { get; init; } = true;

    public bool DepthWrite { get; init; } = true;

    /// <summary>Whether the shader is animated, so that its result changes from frame to frame.</summary>
    public bool IsDynamic { get; init; }

    /// <summary>
    /// Finds a shader of the engine or the game by name. An unknown name is logged once, and a plain textured shader is
    /// used instead.
    /// </summary>
    public static Shader Find(string name) => ShaderLibrary.Current.Find(name);

    /// <summary>Uses this shader for the next draw calls, with its own settings and the global values.</summary>
    public void Use()
    {
        var device = GraphicsDevice.Current;
        if (_program is not { IsAlive: true })
            Build(device);
        device.Blend = Blend;
        device.Cull = Cull;
        device.DepthTest = DepthTest;
        device.DepthWrite = DepthWrite;
        device.UseProgram(_program!.Id);
        var globals = ShaderGlobals.Current;
        globals.Apply(this, _globalsVersion);
        _globalsVersion = globals.Version;
    }

    /// <summary>
    /// Sets a value of this shader, which has to be in use. Does nothing if the shader has no such value.
    /// </summary>
    public void Set(ShaderProperty property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public void Set(ShaderProperty property, Color value) =>
        Set(property, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(ShaderProperty property, Vector4 value)
    {
        var uniform = Find(property);
        if (uniform.Location < 0 || (uniform.IsSet && uniform.Vector == value))
            return;
        uniform.IsSet = true;
        uniform.Vector = value;
        Rlgl.SetUniform(uniform.Location, &value, (int)ShaderUniformDataType.Vec4, 1);
    }

    public void Set(ShaderProperty property, in Matrix4x4 value)
    {
        var uniform = Find(property);
        if (uniform.Location >= 0)
            Rlgl.SetUniformMatrix(uniform.Location, Matrix4x4.Transpose(value));
    }

    /// <summary>Sets a texture, or a plain white one if it is null.</summary>
    public void Set(ShaderProperty property, Texture? texture)
    {
        if (Find(property).Location >= 0)
            SetTexture(property, texture != null ? texture.DeviceId : GraphicsDevice.Current.WhiteTexture);
    }

    /// <summary>
    /// Returns the default of a value that a material doesn't set: white for colours, one repetition for textures, zero
    /// for most others.
    /// </summary>
    internal static Vector4 DefaultOf(ShaderProperty property) =>
        property == MainColor ? Vector4.One
        : property == s_tintColor ? new Vector4(0.5f)
        : property == s_textureTransform ? new Vector4(1, 1, 0, 0)
        : property == s_fade ? Vector4.One
        : Vector4.Zero;

    /// <summary>Resets the values that other materials have set and the given one doesn't set.</summary>
    internal void ResetValues(Material material)
    {
        foreach (var uniform in _uniforms)
            if (uniform is { IsSet: true, IsMaterialValue: true } && !material.Has(uniform.Property))
                Set(uniform.Property, DefaultOf(uniform.Property));
        // Sets a white texture if the material has none. Otherwise, the sampler would read one left by another shader.
        if (!material.Has(MainTexture))
            Set(MainTexture, null);
    }

    internal void SetTexture(ShaderProperty property, uint texture)
    {
        var uniform = Find(property);
        if (uniform.Location < 0)
            return;
        if (uniform.Slot < 0)
        {
            var slot = uniform.Slot = _slotCount++;
            Rlgl.SetUniform(uniform.Location, &slot, (int)ShaderUniformDataType.Int, 1);
        }
        GraphicsDevice.Current.BindTexture(uniform.Slot, texture);
    }

    internal override void DestroyCore()
    {
        _program?.Dispose();
        _program = null;
        base.DestroyCore();
    }

    private Uniform Find(ShaderProperty property)
    {
        while (_uniforms.Count <= property.Number)
            _uniforms.Add(null);
        if (_uniforms[property.Number] is { } uniform)
            return uniform;
        fixed (byte* name = NullTerminate(property.Name))
            uniform = new Uniform(property, Rlgl.GetLocationUniform(_program!.Id, (sbyte*)name));
        return _uniforms[property.Number] = uniform;
    }

    private void Build(GraphicsDevice device)
    {
        _uniforms.Clear();
        (_slotCount, _globalsVersion) = (0, 0);
        var common = ShaderLibrary.Read("common.glsl");
        uint id;
        fixed (byte* vertex = NullTerminate($"#version 330\n#define VERTEX\n{common}\n#line 1\n{_vertexSource}"))
        fixed (byte* fragment = NullTerminate($"#version 330\n#define FRAGMENT\n{common}\n#line 1\n{_fragmentSource}"))
            id = Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)fragment);
        var isFallback = id == 0 || id == Rlgl.GetShaderIdDefault();
        if (isFallback)
            Log.Error($"the shader {Name} can't be compiled");
        _program = new GpuHandle(
            device, isFallback ? Rlgl.GetShaderIdDefault() : id,
            isFallback ? static _ => { } : Rlgl.UnloadShaderProgram);
    }

    private static byte[] NullTerminate(string text) => Encoding.UTF8.GetBytes(text + '\0');

    private sealed class Uniform(ShaderProperty property, int location)
    {
        public ShaderProperty Property => property;

        public int Location => location;

        /// <summary>
        /// Whether materials set this value. The names of such values begin with an underscore, like "_Color".
        /// </summary>
        public bool IsMaterialValue { get; } = property.Name.StartsWith('_');

        public int Slot = -1;
        public bool IsSet;
        public Vector4 Vector;
    }
}
