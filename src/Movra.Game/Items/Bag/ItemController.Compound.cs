namespace Movra.Game;

// Items that are made of others. A recipe is a flat list of items and counts.
public partial class ItemController
{
    public static bool IsCanCompoundByOthers(JsonTree item) => item.GetStringList("need_item").Count > 1;

    public bool IsCanCompound(string itemID) => IsCanCompound(itemID, new JsonTree());

    /// <summary>Whether the bag holds all that an item is made of, or what that is made of.</summary>
    /// <param name="jt">What is set aside already, by item.</param>
    public bool IsCanCompound(string itemID, JsonTree jt)
    {
        var needs = Recipe(itemID);
        foreach (var (id, count) in needs)
        {
            if (GetItemCount(id) - jt.GetInt(id) >= count)
                jt.AddInt(id, count);
            else if (!IsCanCompound(id, jt))
                return false;
        }
        return needs.Count > 0;
    }

    /// <summary>All that it takes to make an item: "money", and by "item" what is used up or missing.</summary>
    public JsonTree GetCompoundNeedInfo(string itemID, JsonTree? jt = null)
    {
        jt ??= new JsonTree();
        var needs = Recipe(itemID);
        if (needs.Count == 0)
        {
            jt.AddInt("item." + itemID, 1);
            return jt;
        }
        jt.AddInt("money", GetItemCfg(itemID)!.GetInt("need_money"));
        foreach (var (id, count) in needs)
        {
            var path = "item." + id;
            var taken = Math.Clamp(GetItemCount(id) - jt.GetInt(path), 0, count);
            if (taken > 0)
                jt.AddInt(path, taken);
            if (taken == count)
                continue;
            if (Recipe(id).Count == 0)
                jt.AddInt(path, count - taken);
            else
                for (var missing = count - taken; missing > 0; missing--)
                    GetCompoundNeedInfo(id, jt);
        }
        return jt;
    }

    private List<(string Id, int Count)> Recipe(string itemID) =>
        [.. JsonTree.ToID_CountArray(GetItemCfg(itemID)?.GetStringList("need_item") ?? [])
            .Select(need => (need.id, need.count))];
}
