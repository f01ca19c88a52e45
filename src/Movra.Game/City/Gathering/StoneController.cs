namespace Movra.Game;

/// <summary>A stone that sinks into the ground with each hit.</summary>
public sealed class StoneController : HarvestableProp
{
    private const float m_stoneHeight = 1;

    protected override (string, string) Piece => ("stone_b", ResPileController.RES_STONE_NAME);

    protected override void AdjustTreeHeight() =>
        Object.Need("stone").Transform.LocalPosition = -Vector3.UnitY * m_stoneHeight * (m_maxCutNum - m_curCutNum)
            / m_maxCutNum;
}
