/*
 * Lists the player's own task in cell 0 and the available tasks after it, with a panel below for
 * the selected cell. ShowUI loads the league data first and opens this screen only in the task
 * phase, otherwise the result screen. Changes in the store go through Redraw, which checks the
 * phase and then calls either UpdateUI or OnPhaseEnded. UpdateUI rebuilds the score, the cells and
 * the panel together, so a tap on a cell only has to set m_selected and call it.
 */
using static Movra.Game.UIAllianceActivityCell.State;

namespace Movra.Game;

/// <summary>
/// The alliance league while its tasks are open: the alliance's score, the available tasks and the selected task.
/// </summary>
public class UIAllianceActivityMain : XLeagueUI
{
    /// <summary>
    /// Index into "xlist": 0 is the player's own task, and i stands for offer i - 1.
    /// </summary>
    private int m_selected;

    private UIAllianceActivityCell SelectedCell => GetCell(m_selected);

    public static void ShowUI()
    {
        // The league is for alliance members only, so a player without one is sent to the join
        // screen before any request.
        if (!Union.isJoinUnion)
        {
            UIStrongestUnionJoin.Show(false);
            return;
        }
        m_actControl.sendHttpGuildActivityInfo(static _ =>
        {
            // Without league data there is nothing to show, so no screen opens.
            if (m_info.IsEmpty)
                return;
            // A player who has already claimed his reward sees the result even if the task phase
            // is running.
            if (m_actControl.GetState() != TaskPhase || m_actControl.IsAcceptedReward())
                UIAllianceActivityFinished.ShowUI();
            else
                Open("AllianceActivityMainUI");
        });
    }

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateMyTask();
        Poll(static () => m_actControl.sendHttpGuildActivityInfo(null));
    }

    /// <summary>
    /// Goes back to cell 0 whenever the player's own task changes, so that a task he has just
    /// accepted is the selected one.
    /// </summary>
    [Callable]
    public void UpdateMyTask()
    {
        m_selected = 0;
        Redraw();
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_rule", UIGuildActivityRuleInfo.Show);
        OnTap("btn_phase_reward", UIAllianceAvtivityReceiveReward.ShowUI);
        OnTap("btn_rank", UIAllianceActivityContribute.ShowUI);
        OnTap("label4", UIGuildRank.Show);
        OnTap("btn_add", BuyTaskAttempt);
        OnTap("bottom_btn", RunSelectedAction);
        RedrawOn(UpdateMyTask, "groupActivity.myTask");
        RedrawOn(Redraw, "groupActivity");
    }

    private void Redraw()
    {
        // Checks the phase here too, because the server can announce a new phase before the local countdown has ended.
        if (m_actControl.GetState() == TaskPhase)
            UpdateUI();
        else
            OnPhaseEnded();
    }

    private UIAllianceActivityCell GetCell(int index) =>
        xWidget<XList>("xlist")[index].Object.Need<UIAllianceActivityCell>();

    /// <summary>
    /// Also serves as the callback of countdowns and requests, which can end after the screen has
    /// gone; the null check covers that case.
    /// </summary>
    private void UpdateUI()
    {
        if (this == null)
            return;
        DrawHead(OnPhaseEnded);
        DrawScore();
        SetActive("label_unorganized_tip", IsExcluded);
        SetActive("bottom", !IsExcluded);
        var list = xWidget<XList>("xlist");
        var offers = JsonTree.ToID_CountArray(m_info.GetSubJsonTree("taskList", JsonTree.Empty));
        // Three offers give four cells. An excluded player gets none, so SelectedCell must not be
        // read for him, which is why UpdateSelectedUI is skipped below.
        list.Resize(IsExcluded ? 0 : offers.Count + 1);
        for (var i = 0; i < list.count; i++)
        {
            var cell = GetCell(i);
            // The loop variable is shared by all the closures, so each listener needs its own copy
            // of the index.
            var index = i;
            // The count in each pair is the time from which the task can be accepted, not an
            // amount.
            cell.task = i == 0 ? null : (offers[i - 1].id, offers[i - 1].count);
            // The end of a cell's waiting time redraws the whole screen, because the panel below
            // may be showing that cell.
            cell.UpdateUI(UpdateUI);
            cell.Object.SetActive("bg_selected", i == m_selected);
            // The cell shows this button only in the ACCEPTABLE state, which requires an offered
            // task, so Value exists at the tap.
            cell.Object.OnTap("btn_cancel", () => m_actControl.sendHttpDelTask(cell.task!.Value.Id, _ => UpdateUI()));
            cell.Object.SetListener(() =>
            {
                m_selected = index;
                UpdateUI();
            });
        }
        if (!IsExcluded)
            UpdateSelectedUI();
    }

    /// <summary>
    /// Runs when the local countdown ends or Redraw finds another phase. If the controller still
    /// reports the task phase, the screen is only redrawn, which starts the countdown again.
    /// </summary>
    private void OnPhaseEnded()
    {
        if (!IsActive())
            return;
        if (m_actControl.GetState() == TaskPhase)
        {
            UpdateUI();
            return;
        }
        CloseUI();
        // Opens the screen for the new phase after loading fresh data, because the league's result is only known now.
        ShowUI();
    }

    /// <summary>
    /// Shows the progress from the current stage to the next. With thresholds of 200 and 500 and a
    /// score of 320, the bar stands at 120 / 300 = 0.4 and 180 points are still needed.
    /// </summary>
    private void DrawScore()
    {
        var (score, acceptsLeft) = (m_info.GetInt("groupScore"), m_info.GetInt("taskNum"));
        var lastStage = ConfigManager.Table("union_condition").GetInt($"{m_info.GetInt("groupLevel")}.stage");
        var stage = Math.Min(m_actControl.lve(score), lastStage);
        var (stageScore, nextStageScore) =
            (m_actControl.getIntegralByLv(stage), m_actControl.getIntegralByLv(Math.Min(stage + 1, lastStage)));
        // At the last stage both thresholds are the same, so the bar is full and a division by
        // zero is avoided.
        xWidget<ProgressBar>("level_ProgressBar").Value = nextStageScore <= stageScore
            ? 1 : (float)(score - stageScore) / (nextStageScore - stageScore);
        SetText("lv", $"{stage}");
        SetText("uplv_needscore", nextStageScore - stageScore);
        SetText("value1", score);
        SetText("value2", Math.Max(0, nextStageScore - score));
        SetText("value3", m_info.GetString("actNUm"));
        SetText("label4", UnionTexts.Format("word_clanRank_value", m_info.GetInt("groupRank")));
        SetText("accept_count",
            NameValue("activity_clan_tasktimes", acceptsLeft < 1 ? $"[FF0000]{acceptsLeft}[-]" : acceptsLeft));
        // More attempts are offered only when none are left and the player may still buy some.
        SetActive("btn_add", acceptsLeft < 1 && m_info.GetInt("remaining_times") > 0);
    }

    private void UpdateSelectedUI()
    {
        var state = SelectedCell.GetState();
        var row = SelectedCell.Row;
        var myTask = UIAllianceActivityCell.MyTask;
        SetActive("select_tip", state == UNACCEPT);
        SetActive("wait_tip", state == WAIT_FOR_REFRESH);
        SetActive("chosen", state is ACCEPTABLE or ACCEPTED or FINISHED);
        SetText("task_name", SelectedCell.TaskName);
        SetText("label_score", SelectedCell.ScoreText);
        // Stops a countdown left from an earlier selection, which would otherwise overwrite the
        // text set next.
        xWidget<XCountdown>("allowed").StopCountDown();
        SetText("allowed",
            state == ACCEPTABLE ? XCountdown.GetTimeString(XCountdown.MODE.H_M_S, row.GetInt("time"), null, null) : "");
        if (state == ACCEPTED)
            xWidget<XCountdown>("allowed").RunUntil(myTask.GetInt("endTime"), UpdateUI);
        // currNum belongs to the player's own task, so an offered one starts at 0.
        SetBar(Object, "bottom_progress", state == ACCEPTABLE ? 0 : myTask.GetInt("currNum"), row.GetInt("target_num"));
        xButton("bottom_btn").SetTextKey(
            state switch { ACCEPTED => "word_abandon", FINISHED => "word_delivery", _ => "clan_function_33" });
        xButton("bottom_btn").SetButtonSpriteName(state == ACCEPTED ? "btn_chengse" : "btn_lvse");
    }

    /// <summary>
    /// Acts on the state at the moment of the tap. UNACCEPT and WAIT_FOR_REFRESH have no case, so a
    /// tap does nothing then.
    /// </summary>
    private void RunSelectedAction()
    {
        switch (SelectedCell.GetState())
        {
            case FINISHED:
                m_actControl.sendHttpCompleteTask(
                    static reply => ShowMessage(Text("activity_clan_score_increase") + reply.GetString("score_delta")));
                break;
            case ACCEPTED:
                ShowConfirm("activity_abandon_tips1", static () => m_actControl.sendHttpAbandonTask(null));
                break;
            // Only one task can be held at a time, and a finished one counts until it is
            // delivered. This guarded case has to stay before the plain one, which would otherwise
            // catch every offer.
            case ACCEPTABLE when GetCell(0).GetState() != UNACCEPT:
                ShowMessage("msg_clan_tips3");
                break;
            case ACCEPTABLE:
                // Needs no callback, because a change of groupActivity.myTask redraws the screen.
                m_actControl.sendHttpGetTask(SelectedCell.task!.Value.Id, null);
                break;
        }
    }

    /// <summary>
    /// The extra attempt is requested only from the callback of UseDiamond, with the price taken
    /// from the rule task_get.
    /// </summary>
    private void BuyTaskAttempt() => Player.Need<ZubShopController>().UseDiamond(
        Rules.GetInt("task_get"),
        () => m_actControl.sendHttpAddTaskNum(_ =>
        {
            ShowMessage("word_PS");
            UpdateUI();
        }),
        Text("activity_clan_tips2"), ZubShopController.EUseDiamondTipFlag.NONE,
        show_stored_value: true, show_message_box: true);
}
