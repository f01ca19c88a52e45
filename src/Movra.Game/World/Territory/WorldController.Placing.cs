namespace Movra.Game;

// Checks where an alliance can build, and sends the requests to build.
public partial class WorldController
{
    private static readonly string[] s_resourceCodes = ["R", "W", "S", "I", "G", "D"];

    public static bool IsUnionRes(ResType resType) => resType is >= ResType.GR and <= ResType.GD;

    public static string GetUnionResId(string res) => res == "Score" ? "POINT_U" : res;

    /// <summary>
    /// Returns the one-letter code of the resource that can be gathered on a cell of this type; "" for other types.
    /// </summary>
    public static string GetResIcon(int type) =>
        type is >= (int)ResType.R and <= (int)ResType.GD ? s_resourceCodes[(type - 1) % s_resourceCodes.Length] : "";

    /// <summary>Returns the first row of the table "union_build" that has these types.</summary>
    public static JsonTree? GetUnionBuildCfg(MAP_TP type, ResType resType) =>
        ConfigManager.GetConfig("union_build").Rows()
            .FirstOrDefault(entry =>
                entry.Row.GetInt("map_type") == (int)type && entry.Row.GetInt("p_type") == (int)resType).Row;

    /// <summary>
    /// Whether the player is choosing the position of an alliance building. Meanwhile, taps on the map open no panels.
    /// </summary>
    public static bool isUnionBuildingWantBuild() => Screens.IsUIActive("TerritoryBuildingUI");

    /// <summary>Returns the cells that a building would claim, by cell key. Each has "k", "x" and "y".</summary>
    public static JsonTree GetUnionBuildContainPos(int k, int x, int y, string union_building_id)
    {
        var cells = new JsonTree();
        foreach (var cell in MapCells.Square(x, y,
            ConfigManager.GetConfig("union_build", union_building_id)?.GetInt("size") ?? -1))
            cells[FlagId(k, cell.X, cell.Y)] = MapRecords.CreatePosition(k, cell.X, cell.Y);
        return cells;
    }

    public bool CheckGridRegionContainUnionRes(JsonTree? gridRegion) =>
        gridRegion.Rows().Any(cell => GetMapGridData(KeyOf(cell.Row))?.CellType() == MAP_TP.GUIDE_RES);

    public bool CheckGridRegionContainUnionRes(int x, int y, string union_building_id) =>
        CheckGridRegionContainUnionRes(GetUnionBuildContainPos(PlayerInfo.k, x, y, union_building_id));

    /// <summary>
    /// Checks whether the player's alliance can build on a cell. Uses only the map data that the client has; the server
    /// checks again.
    /// </summary>
    public BuildError CheckBuild(int x, int y, JsonTree buildInfo)
    {
        var k = PlayerInfo.k;
        var type = (MAP_TP)buildInfo.GetInt("map_type");
        var size = buildInfo.GetInt("size");
        if (GetGroundType(x, y) != EnumKingdom.TITLE_normal
            || GetMapGridData(k, x, y)?.CellType() is not (null or MAP_TP.NULL))
            return BuildError.NotEmpty;
        if (type == MAP_TP.RES)
            return CheckGirdIsUnion(k, x, y) ? BuildError.Normal : BuildError.NeedTerritory;
        if (territoryDic.ContainsKey(GetMapGridKey(k, x, y)))
            return BuildError.InOtherTerritory;
        var claimed = MapCells.Square(x, y, size).ToList();
        if (claimed.Exists(cell =>
                GetMapGridData(k, cell.X, cell.Y)
                    ?.CellType() is MAP_TP.GUILD_BASE or MAP_TP.GUILD_FLAG or MAP_TP.WONDER))
            return BuildError.HasOtherBuild;
        // Leaves out the corners: an area that touches the alliance's land only at a corner isn't connected to it.
        var adjacentCells = MapCells.Ring(x, y, size + 1).Where(cell => cell.X != x && cell.Y != y);
        return type == MAP_TP.GUILD_BASE
            || claimed.Concat(adjacentCells).Any(cell => CheckGirdIsUnion(k, cell.X, cell.Y))
            ? BuildError.Normal
            : BuildError.NeedConnection;
    }

    /// <summary>Requests a new alliance building, or shows why it can't be built.</summary>
    public void TryBuilding(int x, int y, string buildId)
    {
        var errorKey = CheckBuild(x, y, ConfigManager.GetConfig("union_build", buildId) ?? JsonTree.Empty) switch
        {
            BuildError.NotEmpty => "msg_build_inspace",
            BuildError.NeedTerritory => "msg_no_inTerritory",
            BuildError.NeedConnection => "msg_flag_clan_rule",
            BuildError.HasOtherBuild => "msg_build_clanrule",
            BuildError.InOtherTerritory => "msg_flag_clan_rule2",
            _ => null,
        };
        if (errorKey is null)
            ReqGroupBuild(PlayerInfo.k, x, y, buildId);
        else
            Screens.ShowMessage(errorKey, true);
    }

    public void ReqGroupBuild(int k, int x, int y, string buildId) =>
        SendAt(ZubMsgNo.REQ_GROUP_BUILD, k, x, y, "buildId", buildId);

    public void CheckCastleInTerritoryArea(UIEventCallback? cb) =>
        Request("WorldwarAction.checkCityInUnionArea", [], reply =>
        {
            Store.SetInt("groupBuildView.inArea", reply.GetInt("inArea"), false);
            cb?.Invoke(reply);
        });

    private void OnACK_GROUP_BUILD_SUCCESS(XEvent e)
    {
        var (k, x, y) = e.ps.GetPosition();
        UIUnionBuildingBuild.ShowKXY(e.ps.GetEnum("mapTp", MAP_TP.GUILD_FLAG), e.ps.GetString("buildId"), k, x, y);
        UITerritoryBuilding.CloseView();
    }
}
