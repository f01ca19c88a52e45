namespace Movra.Game;

/// <summary>
/// Base class of the screens of the alliance league, in which alliances score points with their members' tasks.
/// </summary>
public abstract class XLeagueUI : XUnionUI
{
    /// <summary>The store path of the alliance's score, which changes whenever a member has scored points.</summary>
    protected const string AllianceScorePath = "groupActivity.groupScore";

    protected const int TaskPhase = 0, RewardPhase = 1;

    protected override bool IsForMembers => true;

    protected static ActivityController m_actControl => Player.GetActivityController();

    protected static JsonTree m_info => Store.GetSubJsonTree("groupActivity") ?? JsonTree.Empty;

    /// <summary>
    /// Whether the player is excluded from the current league, because he joined the alliance too late or has played
    /// for another one.
    /// </summary>
    protected static bool IsExcluded => m_info.GetInt("change_flag") == 1;

    protected static string LeagueName(int level) => Text($"clan_Leaguematches_{level}");

    protected override void OnStart()
    {
        base.OnStart();
        // Closes the screen when the league's data has been removed from the store.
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

    /// <summary>Draws the league level and the countdown into the template part "leaguehead".</summary>
    protected void DrawHead(StdCallbackFunc phaseEnded)
    {
        var phase = m_actControl.GetState();
        DrawLeague();
        SetActive("time_area", phase != ActivityController.AllianceEventOver);
        xLabel("countdown_label").SetTextKey(phase == TaskPhase ? "dekaron_tips5" : "activity_tips1");
        if (phase != ActivityController.AllianceEventOver)
            xWidget<XCountdown>("LabelCountDown")
                .RunUntil(m_info.GetInt(phase == TaskPhase ? "reward_time" : "act_end_time"), phaseEnded);
    }
}
