namespace Movra.Game;

/// <summary>What the league has brought the alliance: its stage, and its league for the next time.</summary>
[RequiresChild("progressbar", typeof(ProgressBar))]
[RequiresChild("bottom_btn", typeof(Button))]
public class UIAllianceActivityFinished : XLeagueUI
{
    private const float OwnLeagueScale = 1.2f;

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
        OnClick("btn_rule", UIGuildActivityRuleInfo.Show);
        OnClick("btn_rank", UIAllianceActivityContribute.ShowUI);
        OnClick("btn_guildrank", UIGuildRank.Show);
        OnClick("bottom_btn", UIAllianceAvtivityReceiveReward.ShowUI);
        OnProperty("groupActivity", UpdateUI);
    }

    private static JsonTree Condition(int level) => ConfigManager.GetConfig("union_condition", level) ?? JsonTree.Empty;

    private void UpdateUI()
    {
        var (before, after) = (m_info.GetInt("groupLevel"), Math.Clamp(m_info.GetInt("groupNewLevel"), 1, COLOR.Length));
        var stage = Math.Min(m_actControl.lve(m_info.GetInt("groupScore")), Condition(after).GetInt("stage"));
        var change = after > before ? "clan_reward_tips2" : after < before ? "clan_reward_tips3" : "clan_reward_tips4";
        DrawHead(UpdateUI);
        SetText("toplabel1", UnionTexts.Format("clan_reward_tips1", $"[36A756]{stage}[-]"));
        SetText("toplabel2", UnionTexts.Format(change, $"[{COLOR[after - 1]}]{LeagueName(after)}[-]"));
        xWidget<ProgressBar>("progressbar")!.Value = (after - 1f) / (COLOR.Length - 1);
        for (var level = 1; level <= COLOR.Length; level++)
        {
            var (line, row) = (xSubObject($"league{level}")!, Condition(level));
            SetText(line, "desc", UnionTexts.Format("clan_reward_tips5", row.GetInt("task_time"), row.GetInt("stage")));
            SetShown(line, "arrow_up", level == after && after > before);
            SetShown(line, "arrow_down", level == after && after < before);
            line.FindDeep("icon")!.Transform.LocalScale = new Vector3(level == after ? OwnLeagueScale : 1);
        }
        var isOver = m_actControl.GetState() == ActivityController.Over;
        var isDone = isOver || m_actControl.IsAcceptedReward();
        xLabel("received_tip").SetTextKey(isOver ? "activity_alreadyEnd" : "Maincity_329");
        SetShown("label_unorganized_tip", IsLeftOut);
        SetShown("received_tip", !IsLeftOut && isDone);
        SetShown("bottom_btn", !IsLeftOut && !isDone);
    }
}
