namespace Movra.Game;

/// <summary>Draws lightning from a model's hands to its orb.</summary>
public sealed class XieShenBodyLightFx : XSmartBehaviour
{
    private SceneObject? m_ball;
    private SceneObject? m_leftHand;
    private SceneObject? m_rightHand;
    private Beams m_leftLineRenders;
    private Beams m_rightLineRenders;

    protected override void OnStart()
    {
        if (BattleMgr.instance.isNoGraphics)
            return;
        (m_ball, m_leftHand, m_rightHand) =
            (Object.FindDeep("WuQi"), Object.FindDeep("AP_BCP_1"), Object.FindDeep("AP_BCP_2"));
        m_leftLineRenders = new Beams(Object.FindDeep("xieshen_body_shandian_left"));
        m_rightLineRenders = new Beams(Object.FindDeep("xieshen_body_shandian_right"));
    }

    protected override void OnRenderFrameUpdate()
    {
        m_leftLineRenders.Connect(m_leftHand, m_ball);
        m_rightLineRenders.Connect(m_rightHand, m_ball);
    }
}
