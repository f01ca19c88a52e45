namespace Movra.Game;

/// <summary>Stores the state of every island, which depends on the levels that the player has won.</summary>
public class CTOMapDataController : XSmartBehaviour
{
    public static CTOMapDataController? instance { get; private set; }

    /// <summary>An object with the "state" of each island, by the island's number.</summary>
    public JsonTree mapData { get; } = new();

    /// <summary>Number of the conquered island that is about to join the city, or 0.</summary>
    [NotInTemplate]
    public int nextMergeIslandIdu { get; set; }

    /// <summary>Number of the island that is about to rise from the sea, or 0.</summary>
    [NotInTemplate]
    public int nextSeparateIslandIdu { get; set; }

    /// <summary>"true" until the city has been shown once.</summary>
    [NotInTemplate]
    public string isFirst { get; set; } = "true";

    /// <summary>Number of the island that can be conquered next, or null.</summary>
    public string? NextConquerableIsland =>
        mapData.Keys.FirstOrDefault(island => StateOf(island) == DiKuaiState.WaitUnlock);

    private static EventController Events => GlobalManager.instance.eventService;

    /// <summary>Returns the number of the island where a level takes place, or 0 if there is none.</summary>
    public static int IslandOf(string level) => ConfigManager.GetConfig("city_level", level)?.GetInt("1.island") ?? 0;

    /// <summary>Returns the first level that takes place on an island, or null if there is none.</summary>
    public static string? LevelOf(int island) =>
        island < 1 ? null : ConfigManager.GetConfig("city_level")
            ?.Keys.FirstOrDefault(level => IslandOf(level) == island);

    /// <summary>Returns the id of the building slot that an island unlocks, or null if there is none.</summary>
    public static string? SlotOf(int island) => LevelOf(island) is { } level
        ? ConfigManager.GetConfig("building_pos")
            ?.FirstOrDefault(row => (row.Value as JsonTree)?.GetString("dup_id") == level).Key
        : null;

    public DiKuaiState StateOf(string island) =>
        (DiKuaiState)(mapData.GetSubJsonTree(island)?.GetInt("state") ?? 0) is not DiKuaiState.None and var state
            ? state
            : DiKuaiState.Lock;

    public void SetState(string island, DiKuaiState state) => mapData[island] = JsonTree.Create("state", (int)state);

    public void InitData()
    {
        foreach (var island in DiKuaiPosData.diKuaiIndexLocalPositionData.Keys)
            SetState(island, island == "0" ? DiKuaiState.Unlock : DiKuaiState.Lock);
    }

    /// <param name="isPassLevel">Whether the player has just won a level, so that the islands' changes are to be
    /// animated.</param>
    public void UpdateMapData(bool isPassLevel)
    {
        var level = Object.GetCTOController().CurLevel;
        var currentIsland = IslandOf(NumberFormat.ToInvariant(level));
        (nextMergeIslandIdu, nextSeparateIslandIdu) = (0, 0);
        for (var island = 0; island < DiKuaiPosData.diKuaiIndexLocalPositionData.Count; island++)
        {
            var previousState = StateOf(NumberFormat.ToInvariant(island));
            var state = (currentIsland == 0 && level > 1) || island < currentIsland ? DiKuaiState.Unlock
                : island == currentIsland ? DiKuaiState.WaitUnlock : DiKuaiState.Lock;
            SetState(NumberFormat.ToInvariant(island), state);
            if (isPassLevel && state == DiKuaiState.Unlock && previousState != state)
                nextMergeIslandIdu = island;
            else if (isPassLevel && state == DiKuaiState.WaitUnlock && previousState == DiKuaiState.Lock)
                nextSeparateIslandIdu = island;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }

    protected override void OnStart()
    {
        Events.SetEventListener(CommonEventName.UpdateCTOMapData, this, OnUpdateCTOMapData);
        Events.SetEventListener(CommonEventName.MergeIslandEnd, this, OnMergeIslandEnd);
        Events.SetEventListener(CommonEventName.SeparateIslandEnd, this, OnSeparateIslandEnd);
        InitData();
        UpdateMapData(false);
    }

    private void OnUpdateCTOMapData(XEvent e) => UpdateMapData(e.ps.GetBool("isPassLevel"));

    private void OnMergeIslandEnd(XEvent e)
    {
        var island = nextMergeIslandIdu;
        nextMergeIslandIdu = 0;
        Events.FireEvent(
            SlotOf(island) is null ? CommonEventName.UpdateMapView : CommonEventName.UnlockBuilding,
            JsonTree.Create("unlockIdu", island));
    }

    private void OnSeparateIslandEnd(XEvent e) => nextSeparateIslandIdu = 0;
}
