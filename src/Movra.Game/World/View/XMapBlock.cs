namespace Movra.Game;

/// <summary>
/// The ground of one cell, with what grows on it, its piece of a territory's border, a cloud and an alliance's
/// bookmark.
/// </summary>
public sealed class XMapBlock : MapPart
{
    public const int BLOCK_WIDTH = 254, BLOCK_HEIGHT = 128;

    private const int FlatDepth = 1;

    private static readonly string[] s_edges = ["areaSp/1", "areaSp/2", "areaSp/3", "areaSp/4"];

    private static readonly Vector3 s_growth = new(0, 40, 0);

    private JsonTree? m_bookmark;

    /// <summary>The tiles that lie flat on the ground, below borders and march lines.</summary>
    public List<int> flatTiles { get; set; } = [];

    /// <param name="itemInfo">What is on the cell, which takes the place of its woods.</param>
    public void SetData(int k, int x, int y, JsonTree? itemInfo)
    {
        SetPos(x, y);
        SetBlockTexture(x, y, itemInfo);
        SetTerritory(k, x, y);
    }

    public override void SetPos(int x, int y)
    {
        base.SetPos(x, y);
        CheckFlag();
        SetCloud(x, y);
    }

    public void SetBlockTexture(int x, int y, JsonTree? itemInfo)
    {
        var ground = MapMgr.instance.GetTileID(0, x, y);
        var growth = itemInfo?.CellType() is null or MAP_TP.NULL ? MapMgr.instance.GetTileID(1, x, y) : 0;
        ShowSprite("bg", ground == 0 ? null : StringPool.Of(ground));
        ShowSprite("res", growth == 0 ? null : StringPool.Of(growth));
        var isFlat = flatTiles.Contains(growth % MapMgr.offsetId);
        Child<Sprite>("res").Depth = isFlat ? FlatDepth : RowDepth(y);
        // Aside by its place, so that woods don't stand in rows.
        var aside = isFlat ? Vector3.Zero : new Vector3((x * 37 + y * 11) % 47 - 23, (x * 13 + y * 29) % 23 - 11, 0);
        Child("res")!.Transform.LocalPosition = s_growth + aside;
    }

    public void SetTerritory(int k, int x, int y)
    {
        Span<bool> outside = stackalloc bool[8];
        var cell = World.territoryDic.GetValueOrDefault(WorldController.GetMapGridKey(k, x, y));
        if (!Show("areaSp", cell is not null && World.CheckSide(k, x, y, cell.gid, outside)))
            return;
        var claim = cell!.Owner;
        var colour = ColourOf(cell.Owner);
        for (var i = 0; i < s_edges.Length; i++)
        {
            ShowSprite(s_edges[i],
                !outside[2 * i + 1] ? null : claim.isActivity ? "lingdishixian_bai_xie" : "lingdixuxian_bai_xie");
            Child<Sprite>(s_edges[i]).Color = colour;
        }

        // Where the border turns inwards at a corner of this cell, a piece closes the gap.
        var corner = 0;
        while (corner < outside.Length && !(outside[corner] && !outside[corner + 1] && !outside[(corner + 7) % 8]))
            corner += 2;
        ShowSprite("Corner",
            !claim.isActivity || corner == 8
                ? null
                : corner % 4 == 0 ? "lingdishixian_bai_zuo" : "lingdishixian_bai_xia");
        (Child<Sprite>("Corner").Flip, Child<Sprite>("Corner").Color) =
            (corner is 2 or 4 ? SpriteFlip.Both : SpriteFlip.None, colour);
    }

    public void CheckFlag()
    {
        var bookmarks = Player.Need<ZubBookMarkController>();
        var mark = GlobalManager.IS_NEW_MAP
            ? bookmarks.GetMarkData(PlayerInfo.k, pos.X, pos.Y, ZubBookMarkController.enBookmark.Union)
            : null;
        if (ReferenceEquals(mark, m_bookmark))
            return;
        m_bookmark = mark;
        if (!Show("flag", mark is not null))
            return;
        ShowSprite("flag/icon", StringPool.Of($"mapFlag_{mark!.GetString("img")}"));
        if (Show("top", mark.GetString("name") != ""))
            ShowWriting("top/Label", "translateBtn", mark.GetString("name"));
    }

    public void SetCloud(int x, int y)
    {
        var isCloudy = ((x % 4, y % 4) == (0, 0) || (x % 3, y % 3) == (0, 0))
            && World.closeIsland.Contains(MapMgr.instance.GetIslandId(x, y));
        if (isCloudy != Child("cloud")!.ActiveSelf && Show("cloud", isCloudy))
            Animate("cloud", GlobalManager.random.Next(2) == 0 ? "Cloud_1_" : "Cloud_2_");
    }

    private static Color ColourOf(in MapFlagInfo claim)
    {
        var map = MapMgr.instance;
        var isOwn = claim.gid != "0" && IsOwnAlliance(claim.gid);
        return claim.colorId is not null && map.GetAncientHonorColour(claim.colorId, out var colour, isOwn) ? colour
            : (isOwn || claim.isActivity) && map.flagColor.TryGetValue(claim.gImg, out colour) ? colour
            : XColorTable.NameToColor("gray");
    }
}
