namespace Movra.Game;

/// <summary>
/// Lists the stages of the league. The player selects one reward for each stage that the alliance has reached, and
/// claims them all together.
/// </summary>
public class UIAllianceAvtivityReceiveReward : XLeagueUI
{
    private int _shownScore;

    public static void ShowUI() => Open("AllianceActivityReceiveRewardUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Draw();
    }

    /// <summary>Returns the selected items by stage number. Stages without a selection are left out.</summary>
    public JsonTree GetSelectedItemJson()
    {
        var picks = new JsonTree();
        foreach (var cell in xWidget<XList>("xlist").Select(static line => GetCell(line.Object)))
            if (cell.SelectedItemId != "")
                picks[$"{cell.lv}"] = cell.SelectedItemId;
        return picks;
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn", Claim);
        // Redraws only if the score has changed, because redrawing clears the player's selection.
        RedrawOn(() =>
        {
            if (m_info.GetInt("groupScore") != _shownScore)
                Draw();
        }, "groupActivity");
    }

    private static UIAllianceActivitySelectRewardCell GetCell(SceneObject line) =>
        line.Need<UIAllianceActivitySelectRewardCell>();

    private void Draw()
    {
        var leagueRow = ConfigManager.GetConfig("union_condition", m_info.GetInt("groupLevel"));
        _shownScore = m_info.GetInt("groupScore");
        UpdateHead();
        xWidget<XList>("xlist").Refill([.. ConfigManager.GetConfig("union_integral").SubTrees()], (line, stage) =>
            GetCell(line).Draw(stage.Key.AsNumber(), stage.Row, leagueRow?.GetInt("stage") ?? 0, _shownScore));
    }

    private void UpdateHead()
    {
        DrawHead(UpdateHead);
        SetActive("btn", m_actControl.GetState() != ActivityController.AllianceEventOver);
    }

    private void Claim()
    {
        if (m_actControl.GetState() == TaskPhase)
            ShowMessage("msg_clan_tips5");
        else if (GetSelectedItemJson() is not { IsEmpty: false } picks)
            ShowMessage("activity_clan_tips6");
        else
            m_actControl.sendHttpGetStageReward(picks, _ =>
            {
                CloseUI();
                UIAllianceActivityFinished.ShowUI();
            });
    }
}
