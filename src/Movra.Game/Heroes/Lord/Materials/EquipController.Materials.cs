namespace Movra.Game;

// Equipment materials. They form chains: four pieces of a material combine into one piece of the next higher material.
public partial class EquipController
{
    public const int MaterialsPerStep = CombineRule.ItemsPerLevel;

    /// <summary>
    /// Flags for what can be done with a material: combine it into the next higher one, or split it into the next lower
    /// one.
    /// </summary>
    public const int ComposeFlag = 1, SplitFlag = 2;

    /// <summary>Returns the ids of all materials in the chain of a material, lowest first.</summary>
    public static List<string> GetItemIds(string m_itemId)
    {
        var chain = new List<string> { m_itemId };
        while (GetMaterialRow(chain[0]).GetString("pre_eq_id") is { Length: > 0 } lower)
            chain.Insert(0, lower);
        while (GetMaterialRow(chain[^1]).GetString("next_eq_id") is { Length: > 0 } higher)
            chain.Add(higher);
        return chain;
    }

    /// <summary>
    /// Returns whether a material can be combined, split or both, as a sum of <see cref="ComposeFlag"/> and <see
    /// cref="SplitFlag"/>.
    /// </summary>
    public static int GetMateialCanSyncOrSplit(string mateial_id) => GetMateialCanSyncOrSplit(mateial_id, out _, out _);

    public static int GetMateialCanSyncOrSplit(string mateial_id, out string next_eq_id, out string pre_eq_id)
    {
        var row = GetMaterialRow(mateial_id);
        if (row.IsEmpty && mateial_id.Length > 0)
            GlobalManager.LogException(new KeyNotFoundException("mateial not found, mateial_id:" + mateial_id));
        (next_eq_id, pre_eq_id) = (row.GetString("next_eq_id"), row.GetString("pre_eq_id"));
        return (next_eq_id.Length > 0 ? ComposeFlag : 0) + (pre_eq_id.Length > 0 ? SplitFlag : 0);
    }

    /// <summary>
    /// Whether the player can make the next higher material from <paramref name="count"/> pieces of a material.
    /// </summary>
    public static bool CheckMateialCanSync(string item, int count) =>
        count >= MaterialsPerStep && GetMateialCanSyncOrSplit(item) != SplitFlag
            && GlobalManager.main_actor!.GetFeatureController().CheckFeatureIsUnlock(ForgeBuildingId);

    /// <summary>
    /// Returns the row of the next higher material with its id added as "id", or null if there is none.
    /// </summary>
    public static JsonTree? GetNextLvMaterial(string id)
    {
        var (key, row) = ConfigManager.Table("lord_eq_material").SubTrees()
            .FirstOrDefault(step => step.Row.GetString("pre_eq_id") == id);
        var next = row?.Clone();
        next?.SetString("id", key);
        return next;
    }

    /// <summary>Returns how many pieces of a material can be made from the materials in the bag.</summary>
    /// <param name="isSyntheticMaxNum">Whether to use all lower materials of the chain, not only the next lower
    /// one.</param>
    public int GetCanSyntheticMaterialNums(string m_itemId, bool isSyntheticMaxNum)
    {
        var lower = GetItemIds(m_itemId).TakeWhile(id => id != m_itemId).ToList();
        var sum = (isSyntheticMaxNum ? lower : lower.TakeLast(1)).Sum(id => Items.GetItemCount(id) * Worth(id));
        return Worth(m_itemId) is > 0 and var worth ? (int)(sum / worth) : 0;

        static long Worth(string id) => CombineRule.ItemsNeeded(GetMaterialRow(id).GetInt("quality") - 1);
    }

    /// <summary>
    /// Returns how many pieces of each lower material it takes to make <paramref name="num"/> pieces of a material.
    /// Takes as many as possible of the next lower material, then of the one below it, and so on.
    /// </summary>
    /// <param name="skipZero">Whether to leave out materials of which no pieces are needed.</param>
    public JsonTree SyntheticNeedMaterial(string itemId, int num, bool skipZero)
    {
        var usedMaterials = new JsonTree();
        foreach (var lowerMaterial in GetItemIds(itemId).TakeWhile(id => id != itemId).Reverse())
        {
            num *= MaterialsPerStep;
            var used = Math.Min(num, Items.GetItemCount(lowerMaterial));
            if (used > 0 || !skipZero)
                usedMaterials[lowerMaterial] = used;
            if ((num -= used) == 0)
                break;
        }
        return usedMaterials;
    }

    /// <summary>Makes pieces of a material by combining lower materials.</summary>
    public void ItemCompose(string item_id, int item_num, UIEventCallback? cb, bool show_message)
    {
        UIMgr.instance.PlaySound("sound/compose_5", "Voice_Sound2");
        RequestMaterialChange("ItemAction.lordItemCompose", item_id, item_num, show_message, reply =>
        {
            if (!GlobalManager.IS_NEW_MAP)
                Items.RemoveItemData(GetMaterialRow(item_id).GetString("pre_eq_id"), MaterialsPerStep * item_num);
            cb?.Invoke(reply);
        });
    }

    public void ItemDecompose(string item_id, int item_num, UIEventCallback? cb, bool show_message) =>
        RequestMaterialChange("ItemAction.lordItemDecompose", item_id, item_num, show_message, reply =>
        {
            Items.RemoveItemData(item_id, item_num);
            cb?.Invoke(reply);
        });

    private static JsonTree GetMaterialRow(string id) => ConfigManager.Row("lord_eq_material", id);

    private static void RequestMaterialChange(string action, string id, int count, bool show_message,
        UIEventCallback onSuccess)
    {
        if (count > 0)
            Request(action, JsonTree.Create("item_id", id, "item_num", count), onSuccess);
        else
            ShowMessage("Maincity_135", show_message);
    }
}
