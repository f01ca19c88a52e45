namespace Movra.Game;

// Crafting: checks and calculates which items are needed to make an item. A recipe is a list of item ids and counts.
public partial class ItemController
{
    /// <summary>Returns whether an item's recipe has several ingredients.</summary>
    public static bool IsCanCompoundByOthers(JsonTree item) => item.GetStringList("need_item").Count > 1;

    public bool IsCanCompound(string itemID) => IsCanCompound(itemID, new JsonTree());

    /// <summary>
    /// Returns whether the bag contains the ingredients of an item. A missing ingredient is no obstacle if it can be
    /// crafted itself.
    /// </summary>
    /// <param name="reserved">The counts of bag items that are already assigned to other ingredients, by item id. This
    /// method adds to them.</param>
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
    /// Returns the cost of crafting an item: "money", and under "item" the counts by item id. Missing ingredients that
    /// can be crafted are replaced by their own ingredients.
    /// </summary>
    public JsonTree GetCompoundNeedInfo(string itemID, JsonTree? cost = null)
    {
        cost ??= new JsonTree();
        var needs = GetRecipe(itemID);
        if (needs.Count == 0)
        {
            cost.AddInt("item." + itemID, 1);
            return cost;
        }
        cost.AddInt("money", GetItemCfg(itemID)!.GetInt("need_money"));
        foreach (var (id, count) in needs)
        {
            var path = "item." + id;
            var taken = Math.Clamp(GetItemCount(id) - cost.GetInt(path), 0, count);
            if (taken > 0)
                cost.AddInt(path, taken);
            if (taken == count)
                continue;
            if (GetRecipe(id).Count == 0)
                cost.AddInt(path, count - taken);
            else
                for (var missing = count - taken; missing > 0; missing--)
                    GetCompoundNeedInfo(id, cost);
        }
        return cost;
    }

    private List<(string Id, int Count)> GetRecipe(string itemID) =>
        [.. JsonTree.ToID_CountArray(GetItemCfg(itemID)?.GetStringList("need_item") ?? [])
            .Select(need => (need.id, need.count))];
}
