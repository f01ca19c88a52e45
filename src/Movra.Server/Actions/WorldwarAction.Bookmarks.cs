using System.Text.Json.Nodes;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Bookmarks on the map. A lord's own are stored in his data, shared ones in his alliance's data.
internal sealed partial class WorldwarAction
{
    private const int AllianceBookmarkType = 4, MaxBookmarks = 100, MaxBookmarkNameLength = 40, MaxIcon = 10;

    /// <summary>Sets a bookmark. It replaces an earlier one on the same cell by the same lord or alliance.</summary>
    public void updateBookmark()
    {
        var k = RequestedKingdom;
        var x = Form.Int("x", 0, Terrain.Width);
        var y = Form.Int("y", 0, Terrain.Height);
        var type = Form.Int("type", 1, AllianceBookmarkType);
        var name = Form.Text("name").Trim();
        if (name.Length > MaxBookmarkNameLength || !ActionForm.IsPlain(name))
            throw RefusalException.Impossible();
        var bookmark = new JsonObject
        {
            ["field"] = type == AllianceBookmarkType ? $"u_{k}_{x}_{y}" : $"{k}_{x}_{y}", ["k"] = k,
            ["x"] = x, ["y"] = y,
            ["type"] = $"{type}", ["name"] = name, ["img"] = Form.Int("img", 0, MaxIcon),
        };
        ChangeBookmark(bookmark.Text("field"), bookmark);
        Reply["info"] = bookmark.DeepClone();
    }

    public void addBookmark() => updateBookmark();

    public void delBookmark()
    {
        ChangeBookmark(Form.Id("field"), null);
        Reply["field"] = Form.Id("field");
    }

    public void changeKidRuleInfo()
    {
        Reply["costItemNum"] = 1;
        Reply[Player.Uidk] = new JsonObject
        {
            ["curKid"] = Player.Place.Kingdom, ["bornKid"] = Player.StartKingdom,
            ["B1Lv"] = Player.FinishedLevel(Player.CastleSlot), ["name"] = Player.Name, ["D"] = Player
                .GetOwnedAmount("D"),
        };
    }

    private void ChangeBookmark(string field, JsonObject? bookmark)
    {
        var isShared = field.StartsWith('u');
        if (isShared && Player.AllianceRank < AllianceRank.R4)
            throw new RefusalException("msg_limite_chef");
        var bookmarks = (isShared
            ? Player.Alliance!.Data["bookmarks"] ??= new JsonArray()
            : Player.Data["bookmark"] ??= new JsonArray())
            .AsArray();
        bookmarks.RemoveAll(other => other.Text("field") == field);
        if (bookmark != null)
            bookmarks.Add(bookmarks.Count < MaxBookmarks ? bookmark : throw new RefusalException("msg_bookmarks_full"));
        if (isShared)
            Tx.Pushes.ToAlliance(
                Player.AllianceId, AckGroupBookmark, new JsonObject { ["bookmarkList"] = bookmarks.DeepClone() });
    }
}
