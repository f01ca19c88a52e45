namespace Movra.Game;

// Copies data from replies and pushes into the property store. The keys of a change set are complete paths.
public partial class ZubPropController
{
    private const int ThemeItemType = 63;
    private const int HallowItemType = 216;
    private const string JigsawPath = "themeActivity.theme_data.25.info";

    private static readonly HashSet<string> s_resources = ["G", "D", "W", "I", "S", "M", "HEP", "H_DUST", "R"];

    /// <summary>
    /// Whether an item id stands for a resource. Resources are stored under "user_info.score", not in the bag.
    /// </summary>
    public static bool IsCurrency(string id) => s_resources.Contains(id);

    /// <summary>Applies the "info" of a reply or push to the property store, as one change.</summary>
    /// <param name="method">The action of the request, or the number of the push.</param>
    public void UpdatePropertySet(JsonTree? info, string method)
    {
        if (info is null)
            return;
        var changes = JsonTree.AllocateJsonTree();
        Copy("money", "user_info.score");
        if (info.GetSubJsonTree("grow_task") is { } growth)
            m_propCtrl.SetSubJsonTree("task_data.grow_task", growth);
        if (Copy("queue", "maincity.queue") is { } queue)
            LogQueue(queue, method);
        CopyMembers("lord");
        CopyNumber("lord_sword", "lord.sword");
        CopyNumber("lord_exp", "lord.exp");
        // A mail contains the lord's level at the time it was written, not the current level.
        if (method != "MailAction.readMail")
            CopyNumber("lord_lv", "lord.lv");
        FillSyncItemsUpdatePropertySet(info.GetSubJsonTreeList("resItem"), changes);
        FillSyncItemsUpdatePropertySet(info.GetSubJsonTreeList("syncItem"), changes);
        CopyMembers("soldier_list");
        Copy("train_data", "wall_data.traps_data");
        Copy("update_buff", "update_buff");
        Copy("time_buff", "time_buff");
        CopyNumber("peace_cd", "peace_cd");
        Copy("growth_stat", "growth_stat");
        if (!changes.IsEmpty)
            m_propCtrl.UpdatePropertySet(changes);
        JsonTree.FreeJsonTree(changes);

        JsonTree? Copy(string section, string path)
        {
            var tree = info.GetSubJsonTree(section);
            if (tree is not null)
                changes[path] = tree;
            return tree;
        }

        void CopyMembers(string section)
        {
            foreach (var (key, value) in info.GetSubJsonTree(section) ?? JsonTree.Empty)
                changes[$"{section}.{key}"] = value;
        }

        void CopyNumber(string key, string path)
        {
            if (info.ContainsKey(key))
                changes[path] = info.GetInt(key);
        }
    }

    /// <summary>
    /// Sets the progress of tasks and events to the server's values, which decide about the rewards. Call it after the
    /// handlers of a reply or push, because these may have counted the same progress.
    /// </summary>
    public void ApplyProgress(JsonTree? info)
    {
        var counts = info?.GetSubJsonTree("counts") ?? JsonTree.Empty;
        foreach (var path in counts.GetKeys())
        {
            // Skips features whose data hasn't been requested yet, because that data will contain the progress.
            if (m_propCtrl.ContainsKey(path.Split('.')[0]) && counts[path] is int or long)
                m_propCtrl.SetInt(path,
                    int.CreateSaturating(Convert.ToInt64(counts[path], CultureInfo.InvariantCulture)));
        }
    }

    /// <summary>Adds the new amounts of items and resources to a change set.</summary>
    public void FillSyncItemsUpdatePropertySet(List<JsonTree> items, JsonTree changes)
    {
        foreach (var item in items)
        {
            var id = item.GetString("itemId");
            var amount = item.GetInt64("num");
            var clampedAmount = int.CreateSaturating(amount);
            if (s_resources.Contains(id))
            {
                changes["user_info.score." + id] = amount == clampedAmount ? (object)clampedAmount : amount;
                if (item.GetInt("tp") == 1)
                    Object.FindTaskController()
                        ?.AddGrowTaskProcessValue(TASK_SUB_TYPE.Collection_Res, id, item.GetInt("diff"));
                continue;
            }
            UpdateItem(item, id, clampedAmount, changes);
            if (item.GetSubJsonTree("newHeroInfo") is { } hero)
                AddHero(hero, changes);
        }
    }

    private void UpdateItem(JsonTree item, string id, int newAmount, JsonTree changes)
    {
        switch (ConfigManager.GetConfig("item", id)?.GetInt("type"))
        {
            case HallowItemType when Object.FindHallowrController() is { } hallowController:
                if (item.ContainsKey("useTime"))
                    hallowController.SetHallowNextUseTime(id, item.GetInt("useTime"));
                if (newAmount != 0)
                    hallowController.addHallowData(id);
                else
                    hallowController.removeHallowData(id);
                break;
            case ThemeItemType:
                const string path = "themeActivity.theme_item_num";
                changes[path] = changes.GetInt(path, m_propCtrl.GetInt(path)) + item.GetInt("diff");
                break;
        }
        // The jigsaw event keeps a second copy of the number of pieces.
        if (id == "PUZZLE" && m_propCtrl.GetSubJsonTree(JigsawPath) != null)
            changes[JigsawPath + ".n"] = newAmount;
        if (item.GetSubJsonTree("heroEq") is { } equipment)
        {
            changes["bagView.hero_equip_new." + equipment.GetString("unid")] =
                newAmount == 0 ? null : JsonTree.Create("id", id, "exp", equipment.GetInt("exp"), "num", newAmount);
        }
        else
        {
            changes["bagView.item_list." + id] = newAmount == 0 ? null : newAmount;
        }
    }

    private void AddHero(JsonTree hero, JsonTree changes)
    {
        const string powerPath = "lord.sword";
        if (!changes.ContainsKey(powerPath))
            changes[powerPath] = m_propCtrl.GetInt(powerPath) + hero.GetInt("sword");
        var id = hero.GetString("id");
        Object.FindHeroController()?.AddHeroData(hero);
        Object.FindGuideController()?.SetHandleState($"hero.{id}.activate", false);
        UIShowLotteryHero.ShowInQueue(JsonTree.Create("hero_idu", id), false, null, false);
    }

    private static void LogQueue(JsonTree queue, string method)
    {
        foreach (var (key, entry) in queue)
        {
            if (entry is JsonTree task && int.TryParse(key, CultureInfo.InvariantCulture, out var index))
                ZubCityController.SetBuildQueueLog(task, index, method);
        }
    }
}
