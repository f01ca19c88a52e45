namespace Movra.Game;

/// <summary>An effect on the unit "src_object".</summary>
public abstract class UnitFxEffect : FxEffect
{
    protected SceneObject? m_unit;

    public override void Dispose()
    {
        if (m_unit != null)
            m_unit.FindAvatarController()?.OnAttachFxDestroyed(this);
        m_unit = null;
        base.Dispose();
    }

    protected sealed override void OnInit()
    {
        m_unit = m_prop.GetSceneObject("src_object");
        if (IsGone(m_unit) || !ApplyTo(m_unit!))
            OnPlayOver();
    }

    /// <summary>Applies the effect to its unit. If this returns false, the effect ends at once.</summary>
    protected abstract bool ApplyTo(SceneObject unit);
}
