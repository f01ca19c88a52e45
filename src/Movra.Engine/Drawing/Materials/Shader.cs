using System.Numerics;
using System.Text;
using Movra.Engine.Assets;
using Raylib_cs;

namespace Movra.Engine.Drawing;

/// <summary>
/// How something is coloured: a program for the graphics device with the drawing state that belongs to it. Without a
/// window it has its name and queue only. It is built when it is first used.
/// </summary>
public sealed unsafe class Shader : Asset
{
    /// <summary>The picture that is drawn, and the colour that it is multiplied by.</summary>
    public static readonly ShaderProperty MainTexture = "_MainTex";
    public static readonly ShaderProperty MainColor = "_Color";
    public static readonly ShaderProperty World = "world";

    private static readonly ShaderProperty s_tintColor = "_TintColor";
    private static readonly ShaderProperty s_place = "_MainTex_ST";
    private static readonly ShaderProperty s_fade = "_Fade";

    private readonly string _vertex;
    private readonly string _fragment;
    private readonly List<Value?> _values = [];
    private GpuHandle? _program;
    private int _slots;
    private int _globalsVersion;

    /// <summary>
    /// Both sources are GLSL without the version line. They can use all that the file common.glsl of the engine's
    /// shaders declares. Mind the vertex slots of <see cref="VertexAttribute"/>.
    /// </summary>
    public Shader(string name, string vertex, string fragment)
    {
        Name = name;
        _vertex = vertex;
        _fragment = fragment;
    }

    public int RenderQueue { get; init; } = 2000;

    public BlendKind Blend { get; init; }

    public CullKind Cull { get; init; } = CullKind.Back;

    public bool DepthTest { get; init; } = true;

    public bool DepthWrite { get; init; } = true;

    /// <summary>It looks different from frame to frame by itself.</summary>
    public bool IsDynamic { get; init; }

    /// <summary>
    /// One of the engine's or the game's shaders by name; an unknown one is logged once and stands in as a plain
    /// texture.
    /// </summary>
    public static Shader Find(string name) => ShaderLibrary.Current.Find(name);

    /// <summary>Makes it the shader of the next drawing, with its own state and the global values.</summary>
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

    /// <summary>Sets a value of the shader that is in use. One that it doesn't have is skipped.</summary>
    public void Set(ShaderProperty property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public void Set(ShaderProperty property, Color value) =>
        Set(property, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(ShaderProperty property, Vector4 value)
    {
        var known = Find(property);
        if (known.Location < 0 || (known.IsSet && known.Vector == value))
            return;
        known.IsSet = true;
        known.Vector = value;
        Rlgl.SetUniform(known.Location, &value, (int)ShaderUniformDataType.Vec4, 1);
    }

    public void Set(ShaderProperty property, in Matrix4x4 value)
    {
        var known = Find(property);
        if (known.Location >= 0)
            Rlgl.SetUniformMatrix(known.Location, Matrix4x4.Transpose(value));
    }

    /// <summary>Sets a sampler; a plain white one in place of a missing texture.</summary>
    public void Set(ShaderProperty property, Texture? texture)
    {
        if (Find(property).Location >= 0)
            SetTexture(property, texture != null ? texture.DeviceId : GraphicsDevice.Current.White);
    }

    /// <summary>
    /// A value that nobody has set: colours are white and textures fill their surface once; all else is zero.
    /// </summary>
    internal static Vector4 DefaultOf(ShaderProperty property) =>
        property == MainColor ? Vector4.One
        : property == s_tintColor ? new Vector4(0.5f)
        : property == s_place ? new Vector4(1, 1, 0, 0)
        : property == s_fade ? Vector4.One
        : Vector4.Zero;

    /// <summary>Takes back what other materials have set on the shader and this one doesn't.</summary>
    internal void ResetValues(Material material)
    {
        foreach (var known in _values)
            if (known is { IsSet: true, IsOwn: true } && !material.Has(known.Property))
                Set(known.Property, DefaultOf(known.Property));
        // A sampler that nobody sets would read what another shader left there.
        if (!material.Has(MainTexture))
            Set(MainTexture, null);
    }

    internal void SetTexture(ShaderProperty property, uint texture)
    {
        var known = Find(property);
        if (known.Location < 0)
            return;
        if (known.Slot < 0)
        {
            var slot = known.Slot = _slots++;
            Rlgl.SetUniform(known.Location, &slot, (int)ShaderUniformDataType.Int, 1);
        }
        GraphicsDevice.Current.BindTexture(known.Slot, texture);
    }

    internal override void DestroyCore()
    {
        _program?.Dispose();
        _program = null;
        base.DestroyCore();
    }

    private Value Find(ShaderProperty property)
    {
        while (_values.Count <= property.Number)
            _values.Add(null);
        if (_values[property.Number] is { } known)
            return known;
        fixed (byte* name = Zero(property.Name))
            known = new Value(property, Rlgl.GetLocationUniform(_program!.Id, (sbyte*)name));
        return _values[property.Number] = known;
    }

    private void Build(GraphicsDevice device)
    {
        _values.Clear();
        (_slots, _globalsVersion) = (0, 0);
        var common = ShaderLibrary.Read("common.glsl");
        uint id;
        fixed (byte* vertex = Zero($"#version 330\n#define VERTEX\n{common}\n#line 1\n{_vertex}"))
        fixed (byte* fragment = Zero($"#version 330\n#define FRAGMENT\n{common}\n#line 1\n{_fragment}"))
            id = Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)fragment);
        var isStandIn = id == 0 || id == Rlgl.GetShaderIdDefault();
        if (isStandIn)
            Log.Error($"the shader {Name} doesn't build");
        _program = new GpuHandle(
            device, isStandIn ? Rlgl.GetShaderIdDefault() : id, isStandIn ? static _ => { } : Rlgl.UnloadShaderProgram);
    }

    private static byte[] Zero(string text) => Encoding.UTF8.GetBytes(text + '\0');

    private sealed class Value(ShaderProperty property, int location)
    {
        public ShaderProperty Property => property;

        public int Location => location;

        /// <summary>Set by materials, whose values have names like "_Color".</summary>
        public bool IsOwn { get; } = property.Name.StartsWith('_');

        public int Slot = -1;
        public bool IsSet;
        public Vector4 Vector;
    }
}
