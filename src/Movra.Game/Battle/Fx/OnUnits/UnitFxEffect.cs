namespace Movra.Game;

/// <summary>An effect on the unit "src_object".</summary>
public abstract class UnitFxEffect : FxEffect
{
    protected SceneObject? m_hero;

    public override void Dispose()
    {
        if (m_hero != null)
            m_hero.FindAvatarController()?.OnAttachFxDestroyed(this);
        m_hero = null;
        base.Dispose();
    }

    protected sealed override void OnInit()
    {
        m_hero = m_prop.GetSceneObject("src_object");
        if (IsGone(m_hero) || !ApplyTo(m_hero!))
            OnPlayOver();
    }

    /// <summary>Applies the effect to its unit. If this returns false, the effect ends at once.</summary>
    protected abstract bool ApplyTo(SceneObject unit);
}
