namespace Movra.Game;

/// <summary>Draws lightning from a model's hands to its orb.</summary>
public sealed class XieShenBodyLightFx : XSmartBehaviour
{
    private SceneObject? m_orb;
    private SceneObject? m_leftHand;
    private SceneObject? m_rightHand;
    private Beams m_leftLightning;
    private Beams m_rightLightning;

    protected override void OnStart()
    {
        if (BattleMgr.instance.isNoGraphics)
            return;
        (m_orb, m_leftHand, m_rightHand) =
            (Object.FindDeep("WuQi"), Object.FindDeep("AP_BCP_1"), Object.FindDeep("AP_BCP_2"));
        m_leftLightning = new Beams(Object.FindDeep("xieshen_body_shandian_left"));
        m_rightLightning = new Beams(Object.FindDeep("xieshen_body_shandian_right"));
    }

    protected override void OnRenderFrameUpdate()
    {
        m_leftLightning.Connect(m_leftHand, m_orb);
        m_rightLightning.Connect(m_rightHand, m_orb);
    }
}
