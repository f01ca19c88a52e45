namespace Movra.Game;

public partial class UIFlowList
{
    private const string Screen = "FlowListUI";
    private const string ItemTemplate = "flow_item";

    /// <summary>The distance between rows of items, which are taller than rows of text.</summary>
    private const float ItemRowDistance = 84;

    /// <param name="cb">Called when the last notice has disappeared.</param>
    public static void FlowTipList(List<string>? tips, string template = "flow_tip", float time = 2,
        StdCallbackFunc? cb = null)
    {
        if (tips is not { Count: > 0 })
            return;
        s_cb = cb;
        EnqueueTexts(tips, template, time);
    }

    /// <summary>Shows which properties have risen or fallen, and by how much.</summary>
    /// <param name="ncp">The change of each property, by the property's key.</param>
    public static void FlowNcpChangeList(JsonTree? ncp, string template = "flow_tip", float time = 2,
        StdCallbackFunc? cb = null)
    {
        if (ncp is null || ncp.IsEmpty)
            return;
        s_cb = cb;
        var tips = new List<string>();
        foreach (var (key, value, text) in FormatProperties(ncp))
            if (value != 0)
                tips.Add(value > 0
                    ? $"[00FF00]{Localization.Get(key)} +{text}[-]"
                    : $"[FC2B2A]{Localization.Get(key)}{text}[-]");
        EnqueueTexts(tips, template, time);
    }

    /// <param name="rewards">"item_list" contains item ids and counts alternately.</param>
    public static void FlowGetRewards(JsonTree rewards, string template = ItemTemplate, float time = FLOW_TIME,
        StdCallbackFunc? cb = null)
    {
        s_cb = cb;
        FlowGetRewards(rewards.GetStringList("item_list"), template, time);
    }

    /// <param name="item_list">Item ids and counts alternately.</param>
    public static void FlowGetRewards(List<string> item_list, string template, float time) =>
        EnqueueItems(JsonTree.ToID_CountArray(item_list)
            .ConvertAll(item => GetItemByIDcount(template, item.id, item.count)), time);

    public static void FlowGetRewards(List<ID_Count>? list, string template = ItemTemplate, float time = FLOW_TIME,
        StdCallbackFunc? cb = null)
    {
        if (list is not { Count: > 0 })
            return;
        s_cb = cb;
        EnqueueItems(list.ConvertAll(item => GetItemByIDcount(template, item.id, item.count)), time);
    }

    /// <param name="list">Notices in the format that <see cref="UIFlowTip.CreateWidget"/> expects.</param>
    /// <param name="template">The template for notices that don't name one.</param>
    public static void FlowGetRewards(List<JsonTree>? list, string template = ItemTemplate, float time = FLOW_TIME,
        StdCallbackFunc? cb = null)
    {
        if (list is not { Count: > 0 })
            return;
        s_cb = cb;
        foreach (var row in list)
            if (!row.ContainsKey("template"))
                row["template"] = template;
        EnqueueItems(list, time);
    }

    /// <summary>Returns the notice for a number of items.</summary>
    public static JsonTree GetItemByIDcount(string template, string item_id, int count)
    {
        var item = JsonTree.Create("id", item_id, "count", count);
        item.prototype = ConfigManager.GetConfig("item", item_id);
        return JsonTree.Create("item", item, "template", template);
    }

    private static void EnqueueTexts(List<string> tips, string template, float time) => Enqueue(JsonTree.Create(
        "ItemList", tips.ConvertAll(tip => JsonTree.Create("tip", tip, "template", template, "needTipColor", true)),
        "flow_time", time, "flow_height", 60f, "list_cfg", JsonTree.Create("pos_y", -50f)));

    private static void EnqueueItems(List<JsonTree> rows, float time) =>
        Enqueue(JsonTree.Create("ItemList", rows, "flow_time", time, "list_cfg",
            JsonTree.Create("sapce", ItemRowDistance)));

    private static void Enqueue(JsonTree message)
    {
        s_pendingLists.Add(message);
        UIMgr.instance.ShowUI(Screen);
    }
}
