namespace Movra.Game;

public sealed partial class BuildInfo
{
    private const int GroundFloorSoldiers = 11;
    private const float FloorHeight = 0.5f;
    private const float BaseHeight = 1.1f;
    private const float TopHeight = 1.6f;

    private EnumCTO.CampType? m_dyed;
    private int m_floors;

    public float Height => BaseHeight + m_floors * FloorHeight + TopHeight;

    /// <summary>The sprite of its line slots.</summary>
    public string GetTypeImg() => soldierType switch
    {
        EnumCTO.SoldierType.Attack => "atkImg",
        EnumCTO.SoldierType.shield => "defImg",
        _ => "normalImg",
    };

    /// <summary>Follows a change of the count or the owner.</summary>
    private void SetModel()
    {
        for (maxLine = 0; maxLine < lineUnlockNum.Length && curNum >= lineUnlockNum[maxLine];)
            maxLine++;
        var floors = Math.Max(0, (curNum - GroundFloorSoldiers + floorSc - 1) / floorSc);
        if (floors < m_floors)
        {
            Burst("towerDown");
            if (CampType == EnumCTO.CampType.Blue)
                EnumCTO.PlaySound("loseTower");
        }
        m_floors = floors;
        var (top, mid) = (Object.Need("top"), Object.Need("mid"));
        for (var i = 0; i < mid.ChildCount; i++)
            mid.Children[i].SetActive(i < floors);
        top.Transform.LocalPosition = new Vector3(0, BaseHeight + floors * FloorHeight, 0);
        top.Need("max").SetActive(IsMax());
        if (m_dyed == CampType)
            return;
        m_dyed = CampType;
        EnumCTO.Dye(top.Need("roof"), EnumCTO.ColorOf(CampType));
        EnumCTO.Dye(Object.Need("bottom"), EnumCTO.ColorOf(CampType));
    }

    private void Burst(string effect)
    {
        var particles = Object.Need(effect).Need<ParticleSystem>();
        particles.StartColor = EnumCTO.ColorOf(CampType);
        particles.Restart();
    }
}
