namespace Movra.Game;

/// <summary>Base of the screens of the league, in which alliances score by their members' tasks.</summary>
public abstract class XLeagueUI : XUnionUI
{
    /// <summary>Changes whenever a member has scored.</summary>
    protected const string Score = "groupActivity.groupScore";

    protected const int Working = 0, Rewarding = 1;

    protected override bool IsForMembers => true;

    protected static ActivityController m_actControl => Player.GetActivityController();

    protected static JsonTree m_info => Store.GetSubJsonTree("groupActivity") ?? JsonTree.Empty;

    /// <summary>A member who came too late takes no part.</summary>
    protected static bool IsLeftOut => m_info.GetInt("change_flag") == 1;

    protected static string LeagueName(int level) => Text($"clan_Leaguematches_{level}");

    protected override void OnStart()
    {
        base.OnStart();
        // Between two runs there is nothing to tell.
        RedrawOn(() =>
        {
            if (m_info.IsEmpty)
                CloseUI();
        }, "groupActivity");
    }

    protected void DrawLeague()
    {
        xWidget<Sprite>("icon_lv").SetSpriteName(m_actControl.LevelToName(m_info.GetInt("groupLevel")));
        SetText("lv_name", LeagueName(m_info.GetInt("groupLevel")));
    }

    /// <summary>Draws the kit part "leaguehead".</summary>
    protected void DrawHead(StdCallbackFunc phaseEnded)
    {
        var phase = m_actControl.GetState();
        DrawLeague();
        SetActive("time_area", phase != ActivityController.Over);
        xLabel("countdown_label").SetTextKey(phase == Working ? "dekaron_tips5" : "activity_tips1");
        if (phase != ActivityController.Over)
            xWidget<XCountdown>("LabelCountDown")
                .RunUntil(m_info.GetInt(phase == Working ? "reward_time" : "act_end_time"), phaseEnded);
    }
}
