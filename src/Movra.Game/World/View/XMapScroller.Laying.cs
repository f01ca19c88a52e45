namespace Movra.Game;

// The blocks and markers of the cells in view, and what else is put on a cell.
public sealed partial class XMapScroller
{
    // What stands on a cell is taller than its ground, and markers are laid less often.
    private const int TallRows = 2, ItemMargin = 3;

    private static readonly Dictionary<MAP_TP, string> s_markers = new()
    {
        [MAP_TP.CITY] = "castle", [MAP_TP.HOLD] = "hold", [MAP_TP.RES] = "res", [MAP_TP.NPC] = "monster",
        [MAP_TP.BOSS] = "lair", [MAP_TP.WONDER] = "wonder", [MAP_TP.GUILD_BASE] = "fort", [MAP_TP.GUILD_FLAG] = "flag",
        [MAP_TP.GUIDE_RES] = "mine", [MAP_TP.UNKNOWN] = "unknown",
    };

    private readonly Dictionary<MAP_TP, MapPool<XMapItem>> m_items = [];
    private MapPool<XMapBlock> m_blocks = null!;
    private XMapBuild? m_build;
    private int m_halfWidth, m_halfHeight;

    /// <summary>The resource paths of all that it lays.</summary>
    public static IEnumerable<string> Templates =>
        s_markers.Values.Prepend("block").Select(static name => "map/" + name);

    /// <summary>The cell of the building that is being placed.</summary>
    public (int X, int Y) union_building_pos { get; private set; }

    /// <summary>The rows between that cell and the middle of the view.</summary>
    public int diffuse { get; private set; } = -2;

    public XMapBlock? BlockAt(int x, int y) => m_blocks[x, y];

    public XMapItem? ItemAt(int x, int y) =>
        m_items.Values.Select(pool => pool[x, y]).FirstOrDefault(item => item != null);

    public void Clear()
    {
        m_blocks.ParkAll();
        foreach (var pool in m_items.Values)
            pool.ParkAll();
        CloseBuildRect();
    }

    public void UpdateMapTerrain()
    {
        m_mapLastUpdateTerrainPos = Offset;
        var (k, (minX, maxX, minY, maxY)) = (Kingdom, Window(0));
        m_blocks.ParkOutside(minX, maxX, minY, maxY);
        for (var y = minY; y <= maxY; y++)
            for (var x = minX + ((minX ^ y) & 1); x <= maxX; x += 2)
                m_blocks.Lay(x, y).SetData(k, x, y, World.GetMapGridData(k, x, y));
    }

    public void UpdateMapItems()
    {
        m_mapLastUpdateMapItemPos = Offset;
        var (k, (minX, maxX, minY, maxY)) = (Kingdom, Window(ItemMargin));
        foreach (var pool in m_items.Values)
            pool.ParkOutside(minX, maxX, minY, maxY);
        for (var y = minY; y <= maxY; y++)
            for (var x = minX + ((minX ^ y) & 1); x <= maxX; x += 2)
                LayItem(x, y, World.GetMapGridData(k, x, y));
    }

    /// <summary>
    /// Shows the land that a building would claim; it follows the view until <see cref="CloseBuildRect"/>.
    /// </summary>
    public void ShowBuildRect(int x, int y, MAP_TP type, ResType id, int diffuse)
    {
        this.diffuse = diffuse;
        if (m_build == null)
            m_build = MapWidgets.Add(Object, "map/build").Need<XMapBuild>();
        m_build.Info(type, id);
        var point = MapMgr.instance.MapItemWorldCoordToLocalPos(x, y + diffuse);
        SetMapCenterMoveTo(-point.X, -point.Y, true);
        SetUnionBuildingPos(x, y);
        if (type is MAP_TP.RES or MAP_TP.GUILD_FLAG or MAP_TP.GUILD_BASE)
            ScaleTo(type == MAP_TP.GUILD_BASE ? 0.35f : 0.5f);
    }

    public void CloseBuildRect()
    {
        if (m_build != null)
            Destroy(m_build.Object);
        m_build = null;
    }

    public void ShowTransferAnimation(int x, int y)
    {
        var effect = MapWidgets.Add(Object, "transfer");
        effect.Transform.LocalPosition = new Vector3(MapMgr.instance.MapItemWorldCoordToLocalPos(x, y), 0);
        effect.AddComponent<XTransferFx>().Init();
    }

    private void MakePools()
    {
        m_blocks = new MapPool<XMapBlock>("map/block", Object);
        foreach (var (type, template) in s_markers)
            m_items[type] = new MapPool<XMapItem>("map/" + template, Object);
    }

    private (int MinX, int MaxX, int MinY, int MaxY) Window(int margin) => (
        Math.Max(0, centerX - m_halfWidth - margin), centerX + m_halfWidth + margin,
        Math.Max(0, centerY - m_halfHeight - margin), centerY + m_halfHeight + margin + TallRows);

    private void LayItem(int x, int y, JsonTree? record)
    {
        var wanted = record?.CellType() ?? MAP_TP.NULL;
        foreach (var (type, pool) in m_items)
        {
            if (type != wanted)
            {
                pool.Park(x, y);
                continue;
            }
            try
            {
                pool.Lay(x, y).Take(record!);
            }
            catch (Exception e)
            {
                GlobalManager.LogException(e, record);
            }
        }
    }

    private void SetUnionBuildingPos(int x, int y)
    {
        union_building_pos = (x, y + diffuse);
        m_build!.SetPos(x, y + diffuse);
        GlobalManager.main_actor!.FireEvent(CommonEventName.UpdateUnionBuildingPos,
            JsonTree.Create("pos", new Vector2(x, y + diffuse)));
    }

    private void UpdateMapFlag(XEvent e)
    {
        if (e.ps.GetInt("info.type") == (int)ZubBookMarkController.enBookmark.Union && e.ps.GetInt("info.k") == Kingdom)
            BlockAt(e.ps.GetInt("info.x"), e.ps.GetInt("info.y"))?.CheckFlag();
    }
}
