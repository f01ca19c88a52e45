namespace Movra.Game;

/// <summary>Places on the world map that the player or his alliance marked.</summary>
public class ZubBookMarkController : XActorBehaviour
{
    public enum enBookmark
    {
        ALL,
        Fave,
        Friend,
        Enemy,
        Union,
    }

    private PropController Store => Object.GetPropController()!;

    /// <summary>The first bookmark of a cell; for <see cref="enBookmark.Union"/> only one of the alliance.</summary>
    public JsonTree? GetMarkData(int target_k, int target_x, int target_y, enBookmark target_type)
    {
        foreach (var mark in Store.GetSubJsonTreeList("bookmark"))
            if (mark.Place() == (target_k, target_x, target_y) && (target_type != enBookmark.Union || IsAlliances(mark)))
                return mark;
        return null;
    }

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
            var own = Store.GetSubJsonTreeList("bookmark").Where(mark => !IsAlliances(mark));
            Store.SetSubJsonTreeList("bookmark", [.. own, .. reply.GetSubJsonTreeList("bookmark")]);
            callback?.Invoke();
        });
    }

    private static bool IsAlliances(JsonTree mark) => mark.GetInt("type") == (int)enBookmark.Union;
}
