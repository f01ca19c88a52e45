/*
 * Serves two rankings with one screen: honour by participant type, and a single big event by task
 * id. The two entry methods pass different arguments, and UpdateUI reads them to choose the tier
 * table, the title and the description. ShowTab then switches between the rewards and the
 * description page.
 */
namespace Movra.Game;

/// <summary>Shows the rewards for the top ranks of an ancient realm ranking, and how its score is counted.</summary>
public class UIAncientTaskRankReward : RealmScreen
{
    private const string Screen = "AncientTaskRankReward", RewardsTab = "RewarfType";

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Tabs");

    public static void ShowHonorRankReward(int honor_type) =>
        Open(Screen, "isHonorRank", true, "honor_type", honor_type);

    public static void ShowBigEventRankReward(string task_id) =>
        Open(Screen, "isBigEventRank", true, "task_id", task_id);

    /// <summary>
    /// Builds the text line by line: an introduction, a line shared by alliances and kingdoms only,
    /// one line per kind and level of score, and two closing lines. Type 2, for example, reads
    /// unioc_score and includes the shared line.
    /// </summary>
    public static string GetHornorRankDes(int participantType)
    {
        var column =
            participantType switch { 1 => "personal_score", 2 => "unioc_score", 3 => "kingdom_score", _ => "" };
        var scores =
            from kind in Table("ancient_honor_score").SubTrees()
            from level in kind.Row.SubTrees()
            let score = NumberFormat.Grouped(level.Row.GetInt(column))
            select kind.Key switch
            {
                "1" => Text("desc_rule_ph2", level.Row.GetInt("lv"), score),
                "2" => Text("desc_rule_ph3", level.Row.GetInt("lv"), score),
                "3" => Text("desc_rule_ph4", score),
                _ => "",
            };
        string[] shared = participantType is 2 or 3 ? [Text("desc_rule_ph7")] : [];
        return string.Join('\n',
            [Text("desc_rule_ph1"), .. shared, .. scores, Text("desc_rule_ph5"), Text("desc_rule_ph6")]);
    }

    public override void UpdateUI()
    {
        var (participantType, task, isEvent) =
            (Args.GetInt("honor_type"), Args.GetString("task_id"), Args.GetBool("isBigEventRank"));
        var tiers = isEvent ? Table("ancient_task_rank", task) : Table("ancient_honor_rank", participantType);
        SetText("title", Text(isEvent ? Table("ancient_task", task).GetString("key")
            : participantType switch { 1 => "honor_point_ancient", 2 => "alliance_ph", 3 => "kingdom_ph", _ => "" }));
        // A big event takes its description from tier 1, so that row has to carry the text for the
        // whole ranking.
        SetText("label_reward_des", isEvent ? Text(tiers.GetString("1.desc")) : GetHornorRankDes(participantType));
        List("list").Fill(tiers.SubTrees(), static (row, tier) =>
        {
            row.ShowRank(tier.Row.GetInt("min"), tier.Row.GetInt("max"));
            row.ShowGoods("Rewards", tier.Row.Goods("reward"));
        });
        Tabs.SetListener(ShowTab).SetTab(RewardsTab, false);
        // Called directly to show the first page. It must follow SetTab, because ShowTab reads the
        // current tab.
        ShowTab();
    }

    private void ShowTab() =>
        xSubObject("pages").ShowOnly(Tabs.currentTab!.Name == RewardsTab ? "RankTypesSc" : "description");
}
