using Movra.Engine.Assets;
using Movra.Engine.Drawing;

namespace Movra.Engine.Widgets;

/// <summary>One material for each mask, so that pictures with the same mask are drawn together.</summary>
internal sealed class MaskMaterials
{
    private static readonly ShaderProperty s_mask = "_MaskTex";

    private readonly Dictionary<Texture, Material> _materials = new(ReferenceEqualityComparer.Instance);

    /// <summary>For pictures whose colours hold their alpha already, like those that a camera has drawn.</summary>
    public Material Premultiplied { get; } = new("Unlit/Premultiplied Colored");

    public static MaskMaterials Current => GameHost.Current.Service<MaskMaterials>();

    public Material Find(Texture mask)
    {
        if (_materials.TryGetValue(mask, out var known))
            return known;
        var material = new Material("Transparent Colored with Border");
        material.Set(s_mask, mask);
        _materials.Add(mask, material);
        return material;
    }
}
