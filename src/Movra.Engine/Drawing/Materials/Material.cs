using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Movra.Engine.Widgets;

namespace Movra.Engine.Drawing;

/// <summary>
/// A shader with values for its properties. Several renderers can share a material, or each can use its own copy.
/// </summary>
public sealed class Material : Asset, IWidgetMaterial
{
    private static readonly ShaderProperty s_textureTransform = "_MainTex_ST";

    private readonly List<Value> _values = [];
    private int? _queue;
    private int _version;

    public Material(Shader shader)
    {
        Shader = shader;
        Name = shader.Name;
    }

    public Material(string shader)
        : this(Shader.Find(shader))
    {
    }

    public Material(Material source)
        : this(source.Shader)
    {
        Name = source.Name;
        _queue = source._queue;
        _values.AddRange(source._values);
    }

    public Shader Shader
    {
        get;
        set
        {
            field = value;
            _version++;
        }
    }

    /// <summary>Whether the appearance changes from frame to frame without any change to the material.</summary>
    internal bool IsDynamic => Shader.IsDynamic || MainTexture is RenderTexture;

    /// <summary>A number that changes whenever the appearance does.</summary>
    internal int VisualVersion => _version + (MainTexture is { } texture ? texture.PixelVersion : 0);

    /// <summary>
    /// Position in the drawing order. By default that of the shader. Set it to -1 to return to the default.
    /// </summary>
    public int RenderQueue
    {
        get => _queue ?? Shader.RenderQueue;
        set => _queue = value < 0 ? null : value;
    }

    /// <summary>The colour by which everything drawn is multiplied.</summary>
    public Color Color
    {
        get => GetColor(Shader.MainColor);
        set => Set(Shader.MainColor, value);
    }

    public Texture? MainTexture
    {
        get => GetTexture(Shader.MainTexture);
        set => Set(Shader.MainTexture, value);
    }

    /// <summary>Number of times the texture repeats across the surface.</summary>
    public Vector2 TextureScale
    {
        get => GetVector(s_textureTransform) is var v ? new Vector2(v.X, v.Y) : default;
        set => Set(s_textureTransform, new Vector4(value, TextureOffset.X, TextureOffset.Y));
    }

    /// <summary>Offset of the texture as a fraction of its size.</summary>
    public Vector2 TextureOffset
    {
        get => GetVector(s_textureTransform) is var v ? new Vector2(v.Z, v.W) : default;
        set => Set(s_textureTransform, new Vector4(TextureScale, value.X, value.Y));
    }

    public bool Has(ShaderProperty property) => Find(property) >= 0;

    public void Set(ShaderProperty property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public void Set(ShaderProperty property, Color value) =>
        Set(property, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(ShaderProperty property, Vector4 value) => SetValue(new Value(property, value, null, false));

    public void Set(ShaderProperty property, Texture? value) => SetValue(new Value(property, default, value, true));

    public float GetFloat(ShaderProperty property) => GetVector(property).X;

    public Color GetColor(ShaderProperty property) =>
        GetVector(property) is var v ? new Color(v.X, v.Y, v.Z, v.W) : default;

    public Vector4 GetVector(ShaderProperty property) =>
        Find(property) is >= 0 and var i ? _values[i].Vector : Shader.DefaultOf(property);

    public Texture? GetTexture(ShaderProperty property) => Find(property) is >= 0 and var i ? _values[i].Texture : null;

    /// <summary>Uses the shader with these values for the next draw calls. Needs a window.</summary>
    public Shader Use()
    {
        Shader.Use();
        Shader.ResetValues(this);
        foreach (ref readonly var value in CollectionsMarshal.AsSpan(_values))
        {
            if (value.IsTexture)
                Shader.Set(value.Property, value.Texture);
            else
                Shader.Set(value.Property, value.Vector);
        }
        return Shader;
    }

    private int Find(ShaderProperty property)
    {
        for (var i = 0; i < _values.Count; i++)
            if (_values[i].Property == property)
                return i;
        return -1;
    }

    private void SetValue(in Value value)
    {
        _version++;
        var index = Find(value.Property);
        if (index < 0)
            _values.Add(value);
        else
            _values[index] = value;
    }

    private readonly record struct Value(ShaderProperty Property, Vector4 Vector, Texture? Texture, bool IsTexture);
}
