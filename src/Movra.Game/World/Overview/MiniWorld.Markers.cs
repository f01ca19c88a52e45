/*
 * Keeps the marker layers of the overview in step with the game's data. InitWonder and
 * UpdateUnionBuild empty a layer and refill it from data and configuration, so data must be set
 * first; ShowAllianceMarks does the same from the player's bookmarks. Battles instead have one
 * marker per key in m_battles, so AddBattleInfo can replace or drop a single one. SmartUpdate goes
 * through the same method to remove battles whose time has run out.
 */
namespace Movra.Game;

// The markers on the overview.
public sealed partial class MiniWorld
{
    // Alliances' buildings are drawn smaller than wonders, so that they don't hide the outlines of their land.
    private const float WonderScale = 0.2f, AllianceBuildingScale = 0.11f;
    private const int Smoke = 1, FlagSize = 30;

    private static readonly Color s_otherKingdomColour = XColorTable.BBCodeToColor("FF0000"),
        s_otherAllianceColour = XColorTable.BBCodeToColor("F38F0F");

    private readonly Dictionary<ulong, SceneObject> m_battles = [];

    /// <summary>Shows the marker of a battle, or removes the marker if the battle is over.</summary>
    [Callable]
    public void AddBattleInfo(ulong key)
    {
        // The old marker goes first, so a second call for the same key replaces it instead of
        // adding another.
        if (m_battles.Remove(key, out var old))
            Remove(old);
        WorldController.GetMapGridKXY(key, out var k, out var x, out var y);
        // IsOver is also true for a key that battleInfo lacks, so the indexer in the other branch
        // finds its entry.
        if (IsOver(key))
        {
            World.battleInfo.Remove(key);
        }
        else if (k == PlayerInfo.k)
        {
            var effect = World.battleInfo[key].GetInt("tp") == Smoke ? "smoke_effect" : "fire_effect";
            m_battles[key] = AddMarker(effect, "battleSp", key.ToString(CultureInfo.InvariantCulture), (x, y));
        }
    }

    protected override void SmartUpdate()
    {
        // Removing entries doesn't invalidate the enumeration of a Dictionary in modern .NET, but
        // adding would. A finished battle takes only the removing path.
        foreach (var key in m_battles.Keys)
            if (IsOver(key))
                AddBattleInfo(key);
    }

    private static bool IsOver(ulong key) =>
        !World.battleInfo.TryGetValue(key, out var battle) || battle.GetInt("et") <= Now;

    private void UpdateBattleInfo()
    {
        // The union also reaches markers whose battle has left battleInfo. The copy is needed
        // because AddBattleInfo changes both collections, and may add to m_battles.
        foreach (var key in World.battleInfo.Keys.Union(m_battles.Keys).ToList())
            AddBattleInfo(key);
    }

    private void InitWonder()
    {
        RemoveMarkers("wonderSp");
        foreach (var (id, row) in Wonders.Rows().Where(wonder => !IsWonderHidden(data, wonder.Id)))
        {
            // The offset moves only the child "build", so the marker itself stays on its cell. A
            // TypeAncientFort, for example, is drawn 5 to the left and 15 up.
            var (x, y, scale) = (WonderType)row.GetInt("type") switch
            {
                WonderType.Big => (0, 20, WonderScale),
                WonderType.TypeAncientCity => (0, 15, 0.14f),
                WonderType.TypeAncientFort => (-5, 15, 0.17f),
                _ => (0, 0, WonderScale),
            };
            // Checkpoints have no names, because they stand too close to other wonders.
            var name = row.GetInt("type") == (int)WonderType.CheckPoint ? "" : Text(row.GetString("name_key"));
            AddBuildingMarker("wonderSp", id, CellOf(row), row.GetString("pic_key"), scale, name)
                .Need("build").Transform.LocalPosition = new Vector3(x, y, 0);
        }
    }

    private void ShowAllianceMarks()
    {
        RemoveMarkers("mapFlagSp");
        foreach (var mark in Store.GetSubJsonTreeList("bookmark"))
        {
            if (mark.GetInt("type") != (int)ZubBookMarkController.enBookmark.Union || mark.GetInt("k") != PlayerInfo.k)
                continue;
            var flag =
                AddMarker("player_item", "mapFlagSp", "flag", (mark.GetInt("x"), mark.GetInt("y"))).Need<Sprite>();
            flag.Image = "mapFlag_" + mark.GetString("img");
            flag.Width = FlagSize;
            flag.Height = FlagSize;
        }
    }

    private void UpdateUnionBuild()
    {
        RemoveMarkers("UnionBuildSp");
        foreach (var cell in data.GetSubJsonTreeList("map"))
        {
            var (type, gid) = ((MAP_TP)cell.GetInt("mapTp"), cell.GetString("gId"));
            // Bases of every alliance pass, but RES cells only if they belong to the player's own
            // alliance.
            if (type != MAP_TP.GUILD_BASE && (type != MAP_TP.RES || !IsOwn(gid)))
                continue;
            var image = StringPool.Get(
                MapMgr.instance.GetTileIdByBuildType(type, type == MAP_TP.RES ? cell.GetInt("id") : 0));
            AddBuildingMarker("UnionBuildSp", cell.GetString("buildId"), (cell.GetInt("x"), cell.GetInt("y")),
                image, AllianceBuildingScale)
                .GetWidget<Sprite>("build").Color = type == MAP_TP.RES ? Color.White : BaseColour(gid);
        }
        if (!showResBuild)
            return;
        // A mine is left out for as long as the wonder named in its row is hidden.
        foreach (var (id, row) in MineSites.Rows()
            .Where(place => !IsWonderHidden(data, place.Row.GetString("wonder"))))
            AddBuildingMarker("UnionBuildSp", id, CellOf(row), "icon_lianmengziyuankuang",
                row.GetInt("lv") switch { 1 => 0.36f, 2 => 0.48f, _ => 0.6f });
    }

    /// <summary>
    /// An empty gid is never the player's own, even if the player's gid is empty too.
    /// </summary>
    private static bool IsOwn(string gid) => gid != "" && gid == $"{PlayerInfo.gid}";

    /// <summary>
    /// In ancient mode the kingdom is compared first, so the alliance decides the colour only
    /// within the home kingdom.
    /// </summary>
    private Color BaseColour(string gid) =>
        GlobalManager.IS_ANCIENT && data.GetInt($"groupList.{gid}.gKid") != World.GetHomeKid()
            ? s_otherKingdomColour : IsOwn(gid) ? Color.White : s_otherAllianceColour;
}
