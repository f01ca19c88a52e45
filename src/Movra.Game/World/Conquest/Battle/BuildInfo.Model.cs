/*
 * Shows a camp as a tower whose floors follow curNum and whose colours follow CampType. SetModel
 * also derives maxLine, so it has to run after each change of either value, as Init, AddSoldiers
 * and ChangeOwner do.
 */
namespace Movra.Game;

public sealed partial class BuildInfo
{
    private const int GroundFloorSoldiers = 11;
    private const float FloorHeight = 0.5f;
    private const float BaseHeight = 1.1f;
    private const float TopHeight = 1.6f;

    private EnumCTO.CampType? m_shownOwner;
    private int m_floors;

    public float Height => BaseHeight + m_floors * FloorHeight + TopHeight;

    /// <summary>Returns the name of the sprite that shows the type of the camp's soldiers.</summary>
    public string GetTypeImg() => soldierType switch
    {
        EnumCTO.SoldierType.Attack => "atkImg",
        EnumCTO.SoldierType.shield => "defImg",
        _ => "normalImg",
    };

    /// <summary>Updates the tower's height and colours, and how many lines to other camps the camp may have.</summary>
    private void SetModel()
    {
        // Counts thresholds until the first one not reached, so they must ascend: with 1, 10 and
        // 30, 12 soldiers allow two lines.
        for (maxLine = 0; maxLine < lineUnlockNum.Length && curNum >= lineUnlockNum[maxLine];)
            maxLine++;
        // Rounds up above the ground floor: with 5 soldiers per floor, 11 give no floor, 12 to 16
        // give one and 17 give two.
        var floors = Math.Max(0, (curNum - GroundFloorSoldiers + soldiersPerFloor - 1) / soldiersPerFloor);
        if (floors < m_floors)
        {
            PlayEffect("towerDown");
            if (CampType == EnumCTO.CampType.Blue)
                EnumCTO.PlaySound("loseTower");
        }
        m_floors = floors;
        var (top, mid) = (Object.Need("top"), Object.Need("mid"));
        for (var i = 0; i < mid.ChildCount; i++)
            mid.Children[i].SetActive(i < floors);
        top.Transform.LocalPosition = new Vector3(0, BaseHeight + floors * FloorHeight, 0);
        top.Need("max").SetActive(IsMax());
        // Recolours only on a change of owner; m_shownOwner starts as null, so the first call does
        // paint.
        if (m_shownOwner == CampType)
            return;
        m_shownOwner = CampType;
        EnumCTO.SetColor(top.Need("roof"), EnumCTO.ColorOf(CampType));
        EnumCTO.SetColor(Object.Need("bottom"), EnumCTO.ColorOf(CampType));
    }

    private void PlayEffect(string effect)
    {
        var particles = Object.Need(effect).Need<ParticleSystem>();
        particles.StartColor = EnumCTO.ColorOf(CampType);
        particles.Restart();
    }
}
