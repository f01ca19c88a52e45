using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>
/// Keeps one material for each mask texture, so that pictures with the same mask can be drawn together.
/// </summary>
internal sealed class MaskMaterials
{
    private static readonly ShaderProperty s_mask = "_MaskTex";

    private readonly Dictionary<Texture, Material> _materials = new(ReferenceEqualityComparer.Instance);

    /// <summary>
    /// The material for textures whose colours are already multiplied by their alpha, such as those that a camera has
    /// drawn.
    /// </summary>
    public Material Premultiplied { get; } = new("Unlit/Premultiplied Colored");

    public static MaskMaterials Current => GameHost.Current.GetService<MaskMaterials>();

    public Material GetOrCreate(Texture mask)
    {
        if (_materials.TryGetValue(mask, out var known))
            return known;
        var material = new Material("Transparent Colored with Border");
        material.Set(s_mask, mask);
        _materials.Add(mask, material);
        return material;
    }
}
