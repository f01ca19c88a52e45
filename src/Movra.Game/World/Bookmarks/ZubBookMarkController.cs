namespace Movra.Game;

/// <summary>Manages the bookmarks that the player and his alliance have set on cells of the world map.</summary>
public class ZubBookMarkController : XActorBehaviour
{
    private const string StorePath = "bookmark";

    public enum enBookmark
    {
        ALL,
        Fave,
        Friend,
        Enemy,
        Union,
    }

    private PropController Store => Object.GetPropController();

    private List<JsonTree> Marks => Store.GetSubJsonTreeList(StorePath);

    /// <summary>
    /// Returns a bookmark's id: on the new map the one from the server, on the old map the cell's position.
    /// </summary>
    public static string GetBookmarkId(JsonTree mark) =>
        GlobalManager.IS_NEW_MAP
            ? mark.GetString("field")
            : $"{mark.GetInt("k")}_{mark.GetInt("x")}_{mark.GetInt("y")}";

    /// <summary>
    /// Returns a cell's bookmark: the alliance's for <see cref="enBookmark.Union"/>, the player's own for all other
    /// types.
    /// </summary>
    public JsonTree? GetMarkData(int target_k, int target_x, int target_y, enBookmark target_type)
    {
        // Searches the stored list instead of a copy, because dragging the map calls this method for every cell.
        var marks = Store.m_jsonTree.GetObject(StorePath) as IList ?? Marks;
        for (var i = 0; i < marks.Count; i++)
            if (marks[i] is JsonTree mark && mark.GetPosition() == (target_k, target_x, target_y)
                && IsAllianceMark(mark) == (target_type == enBookmark.Union))
                return mark;
        return null;
    }

    /// <summary>
    /// Returns the name of the bookmark that is already stored for a bookmark's cell; empty if there is none.
    /// </summary>
    public string GetMarkDataName(JsonTree mark) =>
        GetMarkData(mark.GetInt("k"), mark.GetInt("x"), mark.GetInt("y"), (enBookmark)mark.GetInt("type"))
            ?.GetString("name") ?? "";

    /// <summary>Returns the bookmarks of a type.</summary>
    public List<JsonTree> GetAllTypeData(enBookmark type) =>
        Marks.FindAll(mark => type == enBookmark.ALL || mark.GetInt("type") == (int)type);

    /// <summary>
    /// Fetches the alliance's bookmarks, which exist only on the new map. On the old map, only the callback runs.
    /// </summary>
    public void ReqUnionMark(StdCallbackFunc? callback)
    {
        if (!GlobalManager.IS_NEW_MAP)
        {
            callback?.Invoke();
            return;
        }
        GlobalManager.requestMgr.Request("WorldwarAction.bookmarkView", [], (_, _, _, reply) =>
        {
            SetUnionMarkData(reply.GetSubJsonTreeList(StorePath));
            callback?.Invoke();
        });
    }

    /// <summary>
    /// Saves a bookmark. If a personal bookmark is saved on a cell that already has a bookmark, the player has to
    /// confirm.
    /// </summary>
    public void SetBookMark(JsonTree mark, UIEventCallback? cb)
    {
        if (IsAllianceMark(mark) || GetMarkDataName(mark) is not { Length: > 0 } name)
            UpdateBookmark(mark, cb);
        else
            UIMgr.instance.ShowOKCancelMessageBox(
                string.Format(CultureInfo.InvariantCulture, Localization.Get("mail_function_351"), Markup.Escape(name)),
                () => UpdateBookmark(mark, cb), null);
    }

    public void UpdateBookmark(JsonTree mark, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        GlobalManager.IS_NEW_MAP ? "WorldwarAction.updateBookmark" : "WorldwarAction.addBookmark", mark.Clone(),
        (_, _, _, reply) =>
        {
            var saved = reply.GetSubJsonTree("info") ?? mark;
            SetMarkData(saved);
            cb?.Invoke(saved);
        });

    public void RemoveBookmark(string id, int type, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "WorldwarAction.delBookmark", GlobalManager.IS_NEW_MAP ? JsonTree.Create("field", id, "type", type)
            : JsonTree.Create("field", id),
        (_, _, _, reply) =>
        {
            ReplaceMarks(mark => GetBookmarkId(mark) == id, []);
            cb?.Invoke(reply);
        });

    /// <summary>Adds a bookmark to the list, or replaces the one with the same id.</summary>
    public void SetMarkData(JsonTree mark) =>
        ReplaceMarks(other => GetBookmarkId(other) == GetBookmarkId(mark), [mark], keepsPosition: true);

    /// <summary>Replaces all bookmarks of the alliance in the list.</summary>
    public void SetUnionMarkData(List<JsonTree> marks) => ReplaceMarks(IsAllianceMark, marks);

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(
            ZubMsgNo.ACK_GROUP_BOOKMARK, this, e => SetUnionMarkData(e.ps.GetSubJsonTreeList("bookmarkList")));
    }

    private static bool IsAllianceMark(JsonTree mark) => mark.GetInt("type") == (int)enBookmark.Union;

    /// <summary>
    /// Replaces the matching bookmarks with the new ones, and fires an event for each removed or added bookmark.
    /// </summary>
    private void ReplaceMarks(Predicate<JsonTree> isReplaced, List<JsonTree> added, bool keepsPosition = false)
    {
        List<JsonTree> marks = [.. Marks];
        var (removed, firstIndex) = (marks.FindAll(isReplaced), marks.FindIndex(isReplaced));
        marks.RemoveAll(isReplaced);
        marks.InsertRange(keepsPosition && firstIndex >= 0 ? firstIndex : marks.Count, added);
        Store.UpdatePropertySet(new JsonTree { [StorePath] = marks });
        foreach (var mark in removed.Concat(added))
            Object.FireEvent(CommonEventName.UpdateMapUnionFlag, JsonTree.Create("info", mark));
    }
}
