using Movra.Engine.Drawing.Shapes;

namespace Movra.Game;

/// <summary>Tints a unit's model with "color1". Medium grey leaves the colours unchanged.</summary>
public sealed class HueFxEffect : UnitFxEffect
{
    private static readonly Color s_neutral = new(0.5f, 0.5f, 0.5f, 0.5f);

    public override void Dispose()
    {
        if (m_hero != null)
            Tint(m_hero, s_neutral);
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
        foreach (var figure in unit.GetComponentsInChildren<Toon>())
            if (figure.Object.GetComponentInParent<FxEffect>() == null)
                figure.Tint = color;
        foreach (var part in unit.GetComponentsInChildren<MeshRenderer>())
            if ((part.Material?.Shader.Name ?? part.ShaderName) == "Unlit/TextureWithHue")
                part.OwnMaterial.Set("_TintColor", color);
    }
}
