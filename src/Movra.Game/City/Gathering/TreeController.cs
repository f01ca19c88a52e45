namespace Movra.Game;

/// <summary>A tree whose trunk gets shorter with each hit.</summary>
public sealed class TreeController : HarvestableProp
{
    private const float m_trunkHeight = 0.8f;

    protected override (string, string) Piece => ("wood/mutou_a", ResPileController.RES_WOOD_NAME);

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.FindDeep("shumu")?.SetScale(0.6f + GlobalManager.xRandom.GetRangedInt(100, 200) / 400f);
    }

    protected override void AdjustTreeHeight()
    {
        var tree = Object.Need("tree");
        tree.Transform.LocalPosition = -Vector3.UnitY * m_trunkHeight * (m_maxCutNum - m_curCutNum) / m_maxCutNum;
        tree.SetActive(m_curCutNum > 0);
    }
}
