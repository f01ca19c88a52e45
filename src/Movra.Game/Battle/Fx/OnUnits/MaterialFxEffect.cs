namespace Movra.Game;

/// <summary>Gives a unit the "material" of its row for as long as it lasts.</summary>
public sealed class MaterialFxEffect : UnitFxEffect
{
    private readonly MaterialSwap m_swap = new();

    public override void Dispose()
    {
        m_swap.Restore();
        base.Dispose();
    }

    protected override bool PutOn(SceneObject unit)
    {
        var path = m_prop.GetString("material");
        if (IsShown && path.Length > 0)
            m_swap.Replace(unit, path);
        return path.Length > 0;
    }
}
