namespace Movra.Game;

// The outlines of territories. Tracing them may take several frames; they are shown when all are done.
public sealed partial class MiniWorld
{
    private const int Activity = 2, LineWidth = 2;

    private static readonly TimeSpan s_frameBudget = TimeSpan.FromMilliseconds(20);

    private Queue<List<WorldFlagInfo>> sideDic = [];

    private SpriteLayer map => field ??= xSubObject("map").Need<SpriteLayer>();

    protected override void OnRenderFrameUpdate()
    {
        if (sideDic.Count == 0)
            return;
        var start = DeviceClock.Source.GetTimestamp();
        while (DeviceClock.Source.GetElapsedTime(start) <= s_frameBudget && sideDic.TryDequeue(out var border))
            foreach (var (from, to) in TerritoryOutlines.DrawLine(border))
                DrawRect(from, to, border[0]);
        if (sideDic.Count == 0)
            ShowOutlines();
    }

    private void ClearOutlines()
    {
        sideDic.Clear();
        map.Clear();
        canClickMap = true;
    }

    private void ShowOutlines()
    {
        map.Object.SetActive(true);
        DelayCall(1, _ => canClickMap = sideDic.Count == 0);
    }

    private void UpdateFlag()
    {
        ClearOutlines();
        canClickMap = false;
        map.Object.SetActive(false);
        var land = MapMgr.instance;
        land.InitMapData(MapMgr.CurrentMap);
        sideDic = new(TerritoryOutlines.Borders(
            data.GetSubJsonTreeList("map").Select(CreateClaim).OfType<WorldFlagInfo>(),
            (x, y) => land.GetTileProperty(x, y, "type") == EnumKingdom.TITLE_WATER));
        if (sideDic.Count == 0)
            ShowOutlines();
    }

    private WorldFlagInfo? CreateClaim(JsonTree cell)
    {
        var (isWonder, isActivity) =
            (cell.GetInt("mapTp") == (int)MAP_TP.WONDER, cell.GetInt("isActivity") == Activity);
        var (id, gid) = (cell.GetString(isWonder ? "id" : "buildId"), cell.GetString("gId"));
        if (isWonder && HideWonder(data, id))
            return null;
        if (!MapMgr.instance.buildSize.TryGetValue(id, out var size))
        {
            Log.Error("no buildSize of " + id);
            return null;
        }
        return new WorldFlagInfo(cell.GetInt("x"), cell.GetInt("y"), ColourOf(gid, isActivity), size,
            cell.GetInt("setTime"), isActivity,
            int.TryParse(gid, out var number) ? number : 0, isWonder);
    }

    private Color ColourOf(string gid, bool isActivity)
    {
        var alliance = data.GetSubJsonTree("groupList")?.GetSubJsonTree(gid) ?? JsonTree.Empty;
        if (GlobalManager.IS_ANCIENT
            && MapMgr.instance.GetAncientHonorColour(alliance.GetString("colorId"), out var honour, IsOwn(gid)))
            return honour;
        return (isActivity || IsOwn(gid))
            && MapMgr.instance.flagColor.TryGetValue(alliance.GetString("g_img"), out var flag)
            ? flag
            : XColorTable.NameToColor("gray");
    }

    private void DrawRect((int X, int Y) start, (int X, int Y) end, WorldFlagInfo side)
    {
        var (a, b) = (MapToTiled(start.X, start.Y), MapToTiled(end.X, end.Y));
        // Lines are a quarter cell longer at both ends, so that corners have no gaps.
        var overhang = new Vector2(a.X < b.X ? gridW : -gridW, a.Y < b.Y ? gridH : -gridH) / 4;
        var way = b - a + 2 * overhang;
        map.Set(map.Count,
            new SpriteInstance(side.isActivity ? "miniLine" : "miniLine2", a - overhang, way.Length(), LineWidth)
            {
                Color = side.color,
                Pivot = new Vector2(0, 0.5f),
                Rotation = MapWidgets.AngleOf(way),
                Kind = side.isActivity ? SpriteKind.Simple : SpriteKind.Tiled,
            });
    }
}
