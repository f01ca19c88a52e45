using System.Numerics;
using Movra.Engine.Assets;

namespace Movra.Engine.Drawing;

/// <summary>
/// Values that every shader reads under the same name. A shader takes over what changed when it is used next.
/// </summary>
public sealed class ShaderGlobals
{
    private readonly List<Entry> _entries = [];

    public ShaderGlobals()
    {
        // White until there is something better: a sampler that nobody set reads any texture.
        Set("shadowMap", null);
        Set("_RampTexture", null);
    }

    public static ShaderGlobals Current => GameHost.Current.Service<ShaderGlobals>();

    /// <summary>Rises with every change.</summary>
    internal int Version { get; private set; } = 1;

    public void Set(ShaderProperty property, Vector4 value)
    {
        var entry = Find(property);
        if (entry.Version != 0 && entry.Vector == value)
            return;
        entry.Vector = value;
        Touch(entry, Kind.Vector);
    }

    public void Set(ShaderProperty property, in Matrix4x4 value)
    {
        var entry = Find(property);
        entry.Matrix = value;
        Touch(entry, Kind.Matrix);
    }

    public void Set(ShaderProperty property, Texture? value)
    {
        var entry = Find(property);
        entry.Texture = value;
        Touch(entry, Kind.Texture);
    }

    public Texture? GetTexture(ShaderProperty property) => Find(property).Texture;

    public Vector4 GetVector(ShaderProperty property) => Find(property).Vector;

    internal void Apply(Shader shader, int since)
    {
        foreach (var entry in _entries)
        {
            // Textures may have been swapped on the device since, so they are bound each time.
            if (entry.Kind == Kind.Texture)
                shader.Set(entry.Property, entry.Texture);
            else if (entry.Version <= since)
                continue;
            else if (entry.Kind == Kind.Matrix)
                shader.Set(entry.Property, entry.Matrix);
            else
                shader.Set(entry.Property, entry.Vector);
        }
    }

    private Entry Find(ShaderProperty property)
    {
        foreach (var entry in _entries)
            if (entry.Property == property)
                return entry;
        var added = new Entry(property);
        _entries.Add(added);
        return added;
    }

    private void Touch(Entry entry, Kind kind)
    {
        entry.Kind = kind;
        entry.Version = ++Version;
    }

    private enum Kind
    {
        Vector,
        Matrix,
        Texture,
    }

    private sealed class Entry(ShaderProperty property)
    {
        public ShaderProperty Property => property;

        public Kind Kind;
        public Vector4 Vector;
        public Matrix4x4 Matrix;
        public Texture? Texture;
        public int Version;
    }
}
