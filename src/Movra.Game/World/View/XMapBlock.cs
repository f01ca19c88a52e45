namespace Movra.Game;

/// <summary>
/// The ground of one map cell, with its vegetation, a piece of the territory's border, a cloud and an alliance's
/// bookmark.
/// </summary>
public sealed class XMapBlock : MapPart
{
    public const int BLOCK_WIDTH = 254, BLOCK_HEIGHT = 128;

    private const int FlatDepth = 1;

    private static readonly string[] s_edges = ["areaSp/1", "areaSp/2", "areaSp/3", "areaSp/4"];

    private static readonly Vector3 s_vegetationOffset = new(0, 40, 0);

    private JsonTree? m_bookmark;

    /// <summary>The tiles of vegetation that are drawn flat on the ground, below borders and march lines.</summary>
    public List<int> flatTiles { get; set; } = [];

    /// <param name="itemInfo">The cell's record. An object on the cell replaces the vegetation.</param>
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
        var vegetation = itemInfo?.CellType() is null or MAP_TP.NULL ? MapMgr.instance.GetTileID(1, x, y) : 0;
        ShowSprite("bg", ground == 0 ? null : StringPool.Get(ground));
        ShowSprite("res", vegetation == 0 ? null : StringPool.Get(vegetation));
        var isFlat = flatTiles.Contains(vegetation % MapMgr.offsetId);
        Child<Sprite>("res").Depth = isFlat ? FlatDepth : RowDepth(y);
        // Shifts the vegetation by an offset that depends on the cell, so that it doesn't stand in straight rows.
        var shift = isFlat ? Vector3.Zero : new Vector3((x * 37 + y * 11) % 47 - 23, (x * 13 + y * 29) % 23 - 11, 0);
        Child("res")!.Transform.LocalPosition = s_vegetationOffset + shift;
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

        // Draws the piece of border at a corner where only the diagonal neighbour lies outside the territory.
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

    /// <summary>Updates the bookmark that the player's alliance has set on the cell.</summary>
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
        ShowSprite("flag/icon", StringPool.Get($"mapFlag_{mark!.GetString("img")}"));
        if (Show("top", mark.GetString("name") != ""))
            ShowPlayerText("top/Label", "translateBtn", mark.GetString("name"));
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
