namespace Movra.Game;

// Materials form chains of steps: four of one step are one of the next.
public partial class EquipController
{
    public const int MaterialsPerStep = CombineRule.PerStep;

    /// <summary>What a material can do, added up.</summary>
    public const int CanCompose = 1, CanSplit = 2;

    /// <summary>The chain of a material from its lowest step on.</summary>
    public static List<string> GetItemIds(string m_itemId)
    {
        var chain = new List<string> { m_itemId };
        while (Material(chain[0]).GetString("pre_eq_id") is { Length: > 0 } lower)
            chain.Insert(0, lower);
        while (Material(chain[^1]).GetString("next_eq_id") is { Length: > 0 } higher)
            chain.Add(higher);
        return chain;
    }

    public static int GetMateialCanSyncOrSplit(string mateial_id) => GetMateialCanSyncOrSplit(mateial_id, out _, out _);

    public static int GetMateialCanSyncOrSplit(string mateial_id, out string next_eq_id, out string pre_eq_id)
    {
        var row = Material(mateial_id);
        if (row.IsEmpty && mateial_id.Length > 0)
            GlobalManager.LogException(new KeyNotFoundException("mateial not found, mateial_id:" + mateial_id));
        (next_eq_id, pre_eq_id) = (row.GetString("next_eq_id"), row.GetString("pre_eq_id"));
        return (next_eq_id.Length > 0 ? CanCompose : 0) + (pre_eq_id.Length > 0 ? CanSplit : 0);
    }

    public static bool CheckMateialCanSync(string item, int count) =>
        count >= MaterialsPerStep && GetMateialCanSyncOrSplit(item) != CanSplit;

    /// <summary>The row of the next step, with its "id".</summary>
    public static JsonTree? GetNextLvMaterial(string id)
    {
        var (key, row) = ConfigManager.Table("lord_eq_material").SubTrees()
            .FirstOrDefault(step => step.Row.GetString("pre_eq_id") == id);
        var next = row?.Clone();
        next?.SetString("id", key);
        return next;
    }

    /// <summary>How many of a material the bag could make.</summary>
    /// <param name="isSyntheticMaxNum">From all lower steps, not only the one below.</param>
    public int GetCanSyntheticMaterialNums(string m_itemId, bool isSyntheticMaxNum)
    {
        var lower = GetItemIds(m_itemId).TakeWhile(id => id != m_itemId).ToList();
        var sum = (isSyntheticMaxNum ? lower : lower.TakeLast(1)).Sum(id => Items.GetItemCount(id) * Worth(id));
        return Worth(m_itemId) is > 0 and var worth ? (int)(sum / worth) : 0;

        static long Worth(string id) => CombineRule.Worth(Material(id).GetInt("quality") - 1);
    }

    /// <summary>How many of each lower step go into so many of a material.</summary>
    /// <param name="skipZero">Leaves out the steps of which there are none.</param>
    public JsonTree SyntheticNeedMaterial(string itemId, int num, bool skipZero)
    {
        var plan = new JsonTree();
        foreach (var step in GetItemIds(itemId).TakeWhile(id => id != itemId).Reverse())
        {
            num *= MaterialsPerStep;
            var used = Math.Min(num, Items.GetItemCount(step));
            if (used > 0 || !skipZero)
                plan[step] = used;
            if ((num -= used) == 0)
                break;
        }
        return plan;
    }

    /// <summary>Makes so many of a material out of lower ones.</summary>
    public void ItemCompose(string item_id, int item_num, UIEventCallback? cb, bool show_message)
    {
        UIMgr.instance.PlaySound("sound/compose_5", "Voice_Sound2");
        AskAboutMaterial("ItemAction.lordItemCompose", item_id, item_num, show_message, reply =>
        {
            if (!GlobalManager.IS_NEW_MAP)
                Items.RemoveItemData(Material(item_id).GetString("pre_eq_id"), MaterialsPerStep * item_num);
            cb?.Invoke(reply);
        });
    }

    public void ItemDecompose(string item_id, int item_num, UIEventCallback? cb, bool show_message) =>
        AskAboutMaterial("ItemAction.lordItemDecompose", item_id, item_num, show_message, reply =>
        {
            Items.RemoveItemData(item_id, item_num);
            cb?.Invoke(reply);
        });

    private static JsonTree Material(string id) => ConfigManager.Row("lord_eq_material", id);

    private static void AskAboutMaterial(string action, string id, int count, bool show_message, UIEventCallback done)
    {
        if (count > 0)
            Request(action, JsonTree.Create("item_id", id, "item_num", count), done);
        else
            ShowMessage("Maincity_135", show_message);
    }
}
