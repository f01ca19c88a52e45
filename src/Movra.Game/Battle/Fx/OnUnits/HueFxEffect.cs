/*
 * Writes one colour into the unit's toon components and into the materials of one hue shader, and
 * writes neutral grey over it on disposal. No earlier colour is saved.
 */
using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>Tints a unit's model with "color1". Medium grey leaves the colours unchanged.</summary>
public sealed class HueFxEffect : UnitFxEffect
{
    private static readonly Color s_neutral = new(0.5f, 0.5f, 0.5f, 0.5f);

    public override void Dispose()
    {
        // Must run before the base call, which sets m_unit to null.
        if (m_unit != null)
            Tint(m_unit, s_neutral);
        base.Dispose();
    }

    protected override bool ApplyTo(SceneObject unit)
    {
        Tint(unit, XColorTable.NameToColor(m_prop.GetString("color1")));
        return true;
    }

    private static void Tint(SceneObject unit, Color color)
    {
        if (!HasGraphics)
            return;
        // Skips toons below an FxEffect, so that other effects on the unit keep their colours.
        foreach (var toon in unit.GetComponentsInChildren<Toon>())
            if (toon.Object.GetComponentInParent<FxEffect>() == null)
                toon.Tint = color;
        foreach (var meshRenderer in unit.GetComponentsInChildren<MeshRenderer>())
            if ((meshRenderer.Material?.Shader.Name ?? meshRenderer.ShaderName) == "Unlit/TextureWithHue")
                meshRenderer.OwnMaterial.Set("_TintColor", color);
    }
}
