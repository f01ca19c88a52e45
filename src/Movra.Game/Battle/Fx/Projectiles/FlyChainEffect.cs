namespace Movra.Game;

/// <summary>A projectile that stays connected to its shooter by beams.</summary>
public sealed class FlyChainEffect : FlyFxEffect
{
    private Beams m_lineRenders;

    public override void Dispose()
    {
        m_lineRenders.Clear();
        m_lineRenders = default;
        base.Dispose();
    }

    protected override void OnInit()
    {
        base.OnInit();
        if (m_mode == MODE.LINE_LOCK_TARGET)
            m_lineRenders = new Beams(fxObject);
    }

    protected override void OnRenderFrameUpdate()
    {
        base.OnRenderFrameUpdate();
        if (m_flyState != FLY_STATE.END && m_srcBone != null && fxObject != null)
            m_lineRenders.Connect(m_srcBone, fxObject);
    }

    protected override void OnHit()
    {
        m_lineRenders.Clear();
        base.OnHit();
    }
}
