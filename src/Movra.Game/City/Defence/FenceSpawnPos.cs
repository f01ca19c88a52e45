namespace Movra.Game;

/// <summary>
/// A point where a fence can be built. While the hero stands there, his wood is used until there is enough for the
/// fence.
/// </summary>
public sealed class FenceSpawnPos : HeroTrigger
{
    private int m_wood;
    private int m_needWood;
    private SceneObject? m_fence;

    /// <summary>
    /// Name of the object that created the point. Together with the point's own name, it is the key of the fence's
    /// stored state.
    /// </summary>
    public string spawnID { get; set; } = "";

    public string m_fenceID { get; set; } = "fence";

    private static BuildingController Buildings => GlobalManager.main_actor!.Need<BuildingController>();

    /// <summary>
    /// Called when a piece of wood has arrived. Builds the fence if all the required wood has been sent.
    /// </summary>
    public void AddWood()
    {
        if (this == null || m_fence != null || m_wood < m_needWood)
            return;
        m_wood = 0;
        m_fence = City?.CreateUnit(JsonTree.Create("id", m_fenceID), Transform.Position, true);
        if (m_fence == null)
            return;
        m_fence.Name = Object.Name;
        m_fence.SetOrientation(Transform.Rotation);
        m_fence.GetEventController().SetEventListener("die", this, _ => SetBuilt(false));
        SetBuilt(true);
    }

    protected override void OnStart()
    {
        m_needWood = RequiredWood(m_fenceID);
        StartSmartUpdate();
        // Build the fence at once if it needs no wood, or if it already stood here when the player left the city.
        if (m_needWood <= 0 || Buildings.GetFenceState(spawnID, Object.Name) == BuildingController.enFenceState.Build)
            StartRoutine(RestoreFence());
    }

    protected override void SmartUpdate()
    {
        if (startAction && m_fence == null && m_wood < m_needWood
            && ResPileController.Spend(ResPileController.RES_WOOD_NAME, Object, AddWood))
            m_wood++;
    }

    private IEnumerator RestoreFence()
    {
        yield return Wait.Until(static () => City != null);
        m_wood = m_needWood;
        AddWood();
    }

    private void SetBuilt(bool isBuilt)
    {
        Buildings.SetFenceState(
            spawnID, Object.Name,
            isBuilt ? BuildingController.enFenceState.Build : BuildingController.enFenceState.NotBuild);
        Object.Find("mark")?.SetActive(!isBuilt);
    }
}
