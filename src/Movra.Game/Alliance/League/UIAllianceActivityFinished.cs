/*
 * Compares the league in which the alliance played (groupLevel) with the one it plays in next
 * (groupNewLevel) and draws the result from the store's league data. UpdateUI does all the
 * drawing; it runs on opening, when groupActivity changes and when the countdown in the head ends.
 * The buttons lead to the rules, the rankings and the screen for claiming rewards.
 */
namespace Movra.Game;

/// <summary>
/// Shows how the alliance has done in the league: the stage that it has reached, and the league in which it plays next.
/// </summary>
public class UIAllianceActivityFinished : XLeagueUI
{
    private const float OwnLeagueScale = 1.2f;

    /// <summary>
    /// Text colours by league level, with level 1 at index 0. The length also serves as the number
    /// of leagues.
    /// </summary>
    private static readonly string[] COLOR = ["FFE5C4", "36A756", "00829E", "840898"];

    public static void ShowUI() => Open("AllianceActivityFinishedUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_rule", UIGuildActivityRuleInfo.Show);
        OnTap("btn_rank", UIAllianceActivityContribute.ShowUI);
        OnTap("btn_guildrank", UIGuildRank.Show);
        OnTap("bottom_btn", UIAllianceAvtivityReceiveReward.ShowUI);
        RedrawOn(UpdateUI, "groupActivity");
    }

    /// <summary>
    /// A level without a row gives an empty tree, so the callers need no null check.
    /// </summary>
    private static JsonTree GetConditionRow(int level) =>
        ConfigManager.GetConfig("union_condition", level) ?? JsonTree.Empty;

    private void UpdateUI()
    {
        var oldLevel = m_info.GetInt("groupLevel");
        // Keeps COLOR[newLevel - 1] within the array; a level of 0 becomes 1.
        var newLevel = Math.Clamp(m_info.GetInt("groupNewLevel"), 1, COLOR.Length);
        // The old league caps the stage: a score good for stage 7 counts as 5 if that league's
        // last stage is 5.
        var stage = Math.Min(m_actControl.lve(m_info.GetInt("groupScore")), GetConditionRow(oldLevel).GetInt("stage"));
        var changeKey = newLevel > oldLevel ? "clan_reward_tips2" : newLevel < oldLevel
            ? "clan_reward_tips3" : "clan_reward_tips4";
        DrawHead(UpdateUI);
        SetText("toplabel1", UnionTexts.Format("clan_reward_tips1", $"[36A756]{stage}[-]"));
        SetText("toplabel2", UnionTexts.Format(changeKey, $"[{COLOR[newLevel - 1]}]{LeagueName(newLevel)}[-]"));
        // Spreads the four leagues evenly over the bar: level 1 gives 0, level 2 a third and level
        // 4 a full bar.
        xWidget<ProgressBar>("progressbar").Value = (newLevel - 1f) / (COLOR.Length - 1);
        for (var level = 1; level <= COLOR.Length; level++)
        {
            var line = xSubObject($"league{level}");
            var row = GetConditionRow(level);
            line.SetText("desc", UnionTexts.Format("clan_reward_tips5", row.GetInt("task_time"), row.GetInt("stage")));
            // An arrow appears only beside the new league, and none if the level has stayed the
            // same.
            line.SetActive("arrow_up", level == newLevel && newLevel > oldLevel);
            line.SetActive("arrow_down", level == newLevel && newLevel < oldLevel);
            line.Need("icon").Transform.LocalScale = new Vector3(level == newLevel ? OwnLeagueScale : 1);
        }
        var isOver = m_actControl.GetState() == ActivityController.AllianceEventOver;
        // Either reason replaces the claim button with a tip; an excluded player sees neither of
        // the two, only his own notice.
        var isDone = isOver || m_actControl.IsAcceptedReward();
        xLabel("received_tip").SetTextKey(isOver ? "activity_alreadyEnd" : "Maincity_329");
        SetActive("label_unorganized_tip", IsExcluded);
        SetActive("received_tip", !IsExcluded && isDone);
        SetActive("bottom_btn", !IsExcluded && !isDone);
    }
}
