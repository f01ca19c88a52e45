namespace Movra.Game;

/// <summary>
/// The construction site of a tower. It grows with the wood that the hero brings, until the tower replaces it.
/// </summary>
public sealed class TowerBuildController : HeroTrigger
{
    private const int Stages = 3;

    private string m_towerID = "";
    private int m_needWood;
    private int m_wood;
    private int m_sentWood;
    private XUIEventCallback? deathCb;

    public void Init(string towerID, int needWood, XUIEventCallback? deathCb)
    {
        (m_towerID, m_needWood, this.deathCb) = (towerID, needWood, deathCb);
        UpdateTower();
    }

    public void AddWood()
    {
        if (this == null)
            return;
        m_wood++;
        UpdateTower();
    }

    protected override void OnStart() => StartSmartUpdate();

    protected override void SmartUpdate()
    {
        if (startAction && m_sentWood < m_needWood
            && ResPileController.Spend(ResPileController.RES_WOOD_NAME, Object.Need("collectWoodPos"), AddWood))
            m_sentWood++;
    }

    private void UpdateTower()
    {
        for (var stage = 1; stage <= Stages; stage++)
            Object.Need("lv" + (stage + 1)).SetActive(m_wood * Stages >= m_needWood * stage);
        if (m_wood < m_needWood)
            return;
        var onDeath = deathCb;
        if (City?.CreateFighter(m_towerID, Transform.Position, true) is { } tower)
            tower.GetEventController().SetEventListener("die", tower.FindCombatController(),
                _ => onDeath?.Callback(JsonTree.Empty));
        Destroy(Object);
    }
}
