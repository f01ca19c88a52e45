using System.Numerics;
using System.Runtime.InteropServices;
using Movra.Engine.Assets;
using Movra.Engine.Widgets;

namespace Movra.Engine.Drawing;

/// <summary>
/// A shader with values of its own. Several renderers can share one; each can also take a copy for itself.
/// </summary>
public sealed class Material : Asset, IWidgetMaterial
{
    private static readonly ShaderProperty s_place = "_MainTex_ST";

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

    public Material(Material from)
        : this(from.Shader)
    {
        Name = from.Name;
        _queue = from._queue;
        _values.AddRange(from._values);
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

    /// <summary>It looks different from frame to frame by itself.</summary>
    internal bool IsDynamic => Shader.IsDynamic || MainTexture is RenderTexture;

    /// <summary>A number that changes with its look.</summary>
    internal int VisualHash => _version + (MainTexture is { } texture ? texture.PixelVersion : 0);

    /// <summary>The place in the drawing order; the shader's own until it is set, and again after -1.</summary>
    public int RenderQueue
    {
        get => _queue ?? Shader.RenderQueue;
        set => _queue = value < 0 ? null : value;
    }

    /// <summary>What everything is multiplied by.</summary>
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

    /// <summary>How many times the texture repeats across the surface.</summary>
    public Vector2 TextureScale
    {
        get => GetVector(s_place) is var v ? new Vector2(v.X, v.Y) : default;
        set => Set(s_place, new Vector4(value, TextureOffset.X, TextureOffset.Y));
    }

    /// <summary>How far the texture is moved, in parts of it.</summary>
    public Vector2 TextureOffset
    {
        get => GetVector(s_place) is var v ? new Vector2(v.Z, v.W) : default;
        set => Set(s_place, new Vector4(TextureScale, value.X, value.Y));
    }

    public bool Has(ShaderProperty property) => Find(property) >= 0;

    public void Set(ShaderProperty property, float value) => Set(property, new Vector4(value, 0, 0, 0));

    public void Set(ShaderProperty property, Color value) =>
        Set(property, new Vector4(value.R, value.G, value.B, value.A));

    public void Set(ShaderProperty property, Vector4 value) => Store(new Value(property, value, null, false));

    public void Set(ShaderProperty property, Texture? value) => Store(new Value(property, default, value, true));

    public float GetFloat(ShaderProperty property) => GetVector(property).X;

    public Color GetColor(ShaderProperty property) =>
        GetVector(property) is var v ? new Color(v.X, v.Y, v.Z, v.W) : default;

    public Vector4 GetVector(ShaderProperty property) =>
        Find(property) is >= 0 and var i ? _values[i].Vector : Shader.DefaultOf(property);

    public Texture? GetTexture(ShaderProperty property) => Find(property) is >= 0 and var i ? _values[i].Texture : null;

    /// <summary>Makes the next drawing use the shader with these values. Needs a window.</summary>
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

    private void Store(in Value value)
    {
        _version++;
        var at = Find(value.Property);
        if (at < 0)
            _values.Add(value);
        else
            _values[at] = value;
    }

    private readonly record struct Value(ShaderProperty Property, Vector4 Vector, Texture? Texture, bool IsTexture);
}
