using System.Numerics;
using Movra.Engine.Assets;

namespace Movra.Engine.Drawing;

/// <summary>
/// Values that all shaders can read by the same name. A shader receives changed values when it is next used.
/// </summary>
public sealed class ShaderGlobals
{
    private readonly List<Entry> _entries = [];

    public ShaderGlobals()
    {
        // Sets both to a white texture. Without a texture, a sampler could read one left by another shader.
        Set("shadowMap", null);
        Set("_RampTexture", null);
    }

    public static ShaderGlobals Current => GameHost.Current.GetService<ShaderGlobals>();

    /// <summary>Increases with every change.</summary>
    internal int Version { get; private set; } = 1;

    public void Set(ShaderProperty property, Vector4 value)
    {
        var entry = Find(property);
        if (entry.Version != 0 && entry.Vector == value)
            return;
        entry.Vector = value;
        MarkChanged(entry, Kind.Vector);
    }

    public void Set(ShaderProperty property, in Matrix4x4 value)
    {
        var entry = Find(property);
        entry.Matrix = value;
        MarkChanged(entry, Kind.Matrix);
    }

    public void Set(ShaderProperty property, Texture? value)
    {
        var entry = Find(property);
        entry.Texture = value;
        MarkChanged(entry, Kind.Texture);
    }

    public Texture? GetTexture(ShaderProperty property) => Find(property).Texture;

    public Vector4 GetVector(ShaderProperty property) => Find(property).Vector;

    internal void Apply(Shader shader, int sinceVersion)
    {
        foreach (var entry in _entries)
        {
            // Binds textures every time, because other shaders may have replaced them.
            if (entry.Kind == Kind.Texture)
                shader.Set(entry.Property, entry.Texture);
            else if (entry.Version <= sinceVersion)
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
        var newEntry = new Entry(property);
        _entries.Add(newEntry);
        return newEntry;
    }

    private void MarkChanged(Entry entry, Kind kind)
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
