namespace Movra.Game;

// Items that are made from other items. A recipe is a list of items and counts.
public partial class ItemController
{
    public static bool IsCanCompoundByOthers(JsonTree item) => item.GetStringList("need_item").Count > 1;

    public bool IsCanCompound(string itemID) => IsCanCompound(itemID, new JsonTree());

    /// <summary>
    /// Whether an item can be made from the bag. Missing ingredients count if they can be made in turn.
    /// </summary>
    /// <param name="reserved">The counts that are already reserved, by item id.</param>
    public bool IsCanCompound(string itemID, JsonTree reserved)
    {
        var needs = GetRecipe(itemID);
        foreach (var (id, count) in needs)
        {
            if (GetItemCount(id) - reserved.GetInt(id) >= count)
                reserved.AddInt(id, count);
            else if (!IsCanCompound(id, reserved))
                return false;
        }
        return needs.Count > 0;
    }

    /// <summary>
    /// Returns everything needed to make an item: "money", and under "item" the counts that are used up or missing.
    /// </summary>
    public JsonTree GetCompoundNeedInfo(string itemID, JsonTree? jt = null)
    {
        jt ??= new JsonTree();
        var needs = GetRecipe(itemID);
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
            if (GetRecipe(id).Count == 0)
                jt.AddInt(path, count - taken);
            else
                for (var missing = count - taken; missing > 0; missing--)
                    GetCompoundNeedInfo(id, jt);
        }
        return jt;
    }

    private List<(string Id, int Count)> GetRecipe(string itemID) =>
        [.. JsonTree.ToID_CountArray(GetItemCfg(itemID)?.GetStringList("need_item") ?? [])
            .Select(need => (need.id, need.count))];
}
