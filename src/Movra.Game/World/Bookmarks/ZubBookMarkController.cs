namespace Movra.Game;

/// <summary>Places on the world map that the player or his alliance marked.</summary>
public class ZubBookMarkController : XActorBehaviour
{
    private const string Path = "bookmark";

    public enum enBookmark
    {
        ALL,
        Fave,
        Friend,
        Enemy,
        Union,
    }

    private PropController Store => Object.GetPropController();

    private List<JsonTree> Marks => Store.GetSubJsonTreeList(Path);

    /// <summary>What tells a bookmark from the others.</summary>
    public static string IdentityOf(JsonTree mark) =>
        GlobalManager.IS_NEW_MAP
            ? mark.GetString("field")
            : $"{mark.GetInt("k")}_{mark.GetInt("x")}_{mark.GetInt("y")}";

    /// <summary>The first bookmark of a cell; for <see cref="enBookmark.Union"/> only one of the alliance.</summary>
    public JsonTree? GetMarkData(int target_k, int target_x, int target_y, enBookmark target_type)
    {
        // Each block of a dragged map asks, so the list isn't copied.
        var marks = Store.m_jsonTree.GetObject(Path) as IList ?? Marks;
        for (var i = 0; i < marks.Count; i++)
            if (marks[i] is JsonTree mark && mark.Place() == (target_k, target_x, target_y)
                && (target_type != enBookmark.Union || IsAlliances(mark)))
                return mark;
        return null;
    }

    public string GetMarkDataName(JsonTree mark) =>
        GetMarkData(mark.GetInt("k"), mark.GetInt("x"), mark.GetInt("y"), (enBookmark)mark.GetInt("type"))
            ?.GetString("name") ?? "";

    public List<JsonTree> GetAllTypeData(enBookmark type) =>
        Marks.FindAll(mark => type == enBookmark.ALL || mark.GetInt("type") == (int)type);

    /// <summary>Fetches the alliance's bookmarks, which only the new map has.</summary>
    public void ReqUnionMark(StdCallbackFunc? callback)
    {
        if (!GlobalManager.IS_NEW_MAP)
        {
            callback?.Invoke();
            return;
        }
        GlobalManager.requestMgr.Request("WorldwarAction.bookmarkView", [], (_, _, _, reply) =>
        {
            SetUnionMarkData(reply.GetSubJsonTreeList(Path));
            callback?.Invoke();
        });
    }

    /// <summary>Saves a bookmark; a personal one on a marked cell only after asking.</summary>
    public void SetBookMark(JsonTree mark, UIEventCallback? cb)
    {
        if (IsAlliances(mark) || GetMarkDataName(mark) is not { Length: > 0 } name)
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

    public void RemoveBookmark(string field, int type, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "WorldwarAction.delBookmark", GlobalManager.IS_NEW_MAP ? JsonTree.Create("field", field, "type", type)
            : JsonTree.Create("field", field),
        (_, _, _, reply) =>
        {
            Replace(mark => IdentityOf(mark) == field, []);
            cb?.Invoke(reply);
        });

    public void SetMarkData(JsonTree mark) =>
        Replace(other => IdentityOf(other) == IdentityOf(mark), [mark], inPlace: true);

    public void SetUnionMarkData(List<JsonTree> marks) => Replace(IsAlliances, marks);

    protected override void OnStart()
    {
        base.OnStart();
        Object.GetComponent<ZubMsgDispatch>()?.RegisterHandler(
            ZubMsgNo.ACK_GROUP_BOOKMARK, this, e => SetUnionMarkData(e.ps.GetSubJsonTreeList("bookmarkList")));
    }

    private static bool IsAlliances(JsonTree mark) => mark.GetInt("type") == (int)enBookmark.Union;

    /// <summary>Writes the list, then tells the maps of each record that has gone or come.</summary>
    private void Replace(Predicate<JsonTree> goes, List<JsonTree> added, bool inPlace = false)
    {
        List<JsonTree> marks = [.. Marks];
        var (gone, first) = (marks.FindAll(goes), marks.FindIndex(goes));
        marks.RemoveAll(goes);
        marks.InsertRange(inPlace && first >= 0 ? first : marks.Count, added);
        Store.UpdatePropertySet(new JsonTree { [Path] = marks });
        foreach (var mark in gone.Concat(added))
            Object.FireEvent(CommonEventName.UpdateMapUnionFlag, JsonTree.Create("info", mark));
    }
}
