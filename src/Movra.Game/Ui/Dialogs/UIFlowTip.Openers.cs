namespace Movra.Game;

public partial class UIFlowTip
{
    private const string Screen = "FlowTipUI";

    public static void FlowTip(Vector3 pos, string tip, string template = "flow_tip", string sound = "") =>
        Enqueue(JsonTree.Create("tip", tip, "pos", pos, "template", template, "sound", sound));

    public static void FlowTip(Vector3 pos, string tip, float time, string template = "flow_tip", string sound = "") =>
        Enqueue(JsonTree.Create("tip", tip, "pos", pos, "template", template, "sound", sound, "flow_time", time));

    public static void FlowTip(Vector3 pos, string tip, float time, bool needTipColor, string template = "flow_tip",
        string sound = "") =>
            Enqueue(JsonTree.Create(
                "tip", tip, "pos", pos, "template", template, "sound", sound, "flow_time", time,
                "needTipColor", needTipColor));

    public static void FlowTip(
        Vector3 pos, string tip, float flow_delay, float time, bool needTipColor, string template = "flow_tip",
        string sound = "") =>
        Enqueue(JsonTree.Create(
            "tip", tip, "pos", pos, "template", template, "sound", sound, "flow_time", time,
            "needTipColor", needTipColor, "flow_delay", flow_delay));

    public static void FlowItem(Vector3 pos, JsonTree item, string template = "flow_item", string sound = "")
    {
        if (item.GetInt("count") >= 1)
            Enqueue(JsonTree.Create("item", item, "pos", pos, "template", template, "sound", sound));
    }

    public static void FlowGetResourceTip(string type, Vector3 pos, int count, string template = "flow_resource_tip") =>
        FlowGetResourceTip(type, pos, count, 0f, template);

    public static void FlowGetResourceTip(string type, Vector3 pos, int count, float time,
        string template = "flow_resource_tip")
    {
        if (count != 0)
            Enqueue(JsonTree.Create("count", count, "type", type, "pos", pos, "template", template, "flow_time",
                time));
    }

    /// <summary>Shows a resource gain that was multiplied by luck, together with the factor.</summary>
    public static void FlowGetResourceTip(string type, Vector3 pos, int count, int factor) =>
        Enqueue(JsonTree.Create("count", count, "type", type, "pos", pos, "multi", factor,
            "template", "flow_resource_tip_critical"));

    public static void FlowPowerTip(Vector3 pos, string oldPower, string newPower, string template = "flow_power_tip",
        string sound = "") =>
            Enqueue(JsonTree.Create("oldPower", oldPower, "newPower", newPower, "pos", pos, "template", template,
                "sound", sound));

    public static void FlowWidget(Vector3 pos, string widgetResPath, string sound = "") =>
        Enqueue(JsonTree.Create("pos", pos, "template", "flow_widget", "widget_res_path", widgetResPath, "sound",
            sound));

    /// <summary>Shows a notice for each reward.</summary>
    /// <param name="rewards">Amounts by resource code. "item_list" or "items" contains counts by item id; "item_list"
    /// can also be a list of ids and counts alternately.</param>
    /// <param name="cb">Called when the last notice has disappeared.</param>
    public static void FlowGetRewards(Vector3 pos, JsonTree? rewards, string template = "flow_item",
        StdCallbackFunc? cb = null)
    {
        s_cb = cb;
        try
        {
            if (rewards is not null)
                EnqueueRewards(pos, rewards, template);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    public static void FlowGetRewards(Vector3 pos, List<ID_Count> itemIDCounts, string template = "flow_item",
        StdCallbackFunc? cb = null)
    {
        List<string> idsAndCounts =
            [.. itemIDCounts.SelectMany(static item =>
                new[] { item.id, item.count.ToString(CultureInfo.InvariantCulture) })];
        FlowGetRewards(pos, JsonTree.Create("item_list", idsAndCounts), template, cb);
    }

    /// <summary>Shows a notice for each property in an item's "n_cp". The property's key isn't translated.</summary>
    public static void FlowAddProp(Vector3 tipShowPos, JsonTree item, string template = "flow_tip", string sound = "")
    {
        foreach (var (key, _, text) in FormatProperties(item.GetSubJsonTree("n_cp")))
            FlowTip(tipShowPos, $"{key} +{text}", template, sound);
    }

    /// <summary>Shows a notice for each property change in an item's "n_cp".</summary>
    public static void FlowPropChange(
        Vector3 tipShowPos, JsonTree item, float flow_delay = 0.75f, float time = FLOW_TIME,
        string template = "flow_tip", string sound = "")
    {
        foreach (var (key, value, text) in FormatProperties(item.GetSubJsonTree("n_cp")))
            if (value != 0)
                FlowTip(tipShowPos, Localization.Get(key) + (value > 0 ? " +" : " ") + text, flow_delay, time, false,
                    template, sound);
    }

    private protected static IEnumerable<(string Key, float Value, string Text)> FormatProperties(JsonTree? values) =>
        from key in values?.GetKeys() ?? []
        let value = values!.GetFloat(key)
        select (key, value, NumberFormat.Grouped(PropertyFormatMgr.FormatPropValue(key, value)));

    private static void EnqueueRewards(Vector3 pos, JsonTree rewards, string template)
    {
        foreach (var (key, _) in rewards)
            if (key != "item_list" && UIMgr.GetResourceIcon(key).Length > 0)
                FlowGetResourceTip(key, pos, rewards.GetInt(key));
        if (rewards.GetObject("item_list") is IList)
            foreach (var item in JsonTree.ToID_CountArray(rewards.GetStringList("item_list")))
                EnqueueItem(item.id, item.count);
        var items = rewards.GetSubJsonTree("item_list") ?? rewards.GetSubJsonTree("items") ?? JsonTree.Empty;
        foreach (var (id, _) in items)
            EnqueueItem(id, items.GetInt(id));

        void EnqueueItem(string id, int count)
        {
            var item = JsonTree.Create("itemId", id, "count", count);
            item.prototype = ConfigManager.GetConfig("item", id);
            FlowItem(pos, item, template);
        }
    }

    private static void Enqueue(JsonTree message)
    {
        s_pendingNotices.Add(message);
        UIMgr.instance.ShowUI(Screen);
    }
}
