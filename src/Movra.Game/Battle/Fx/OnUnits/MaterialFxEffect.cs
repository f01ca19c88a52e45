namespace Movra.Game;

/// <summary>Replaces a unit's materials with the "material" of the effect's row until the effect ends.</summary>
public sealed class MaterialFxEffect : UnitFxEffect
{
    private readonly MaterialSwap m_swap = new();

    public override void Dispose()
    {
        m_swap.Restore();
        base.Dispose();
    }

    protected override bool ApplyTo(SceneObject unit)
    {
        var path = m_prop.GetString("material");
        if (HasGraphics && path.Length > 0)
            m_swap.Replace(unit, path);
        return path.Length > 0;
    }
}
