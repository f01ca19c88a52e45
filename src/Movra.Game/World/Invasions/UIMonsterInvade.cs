/*
 * Requests the boss's record first and opens the screen with that reply as its "data" argument, so
 * that OnShow can draw at once. Afterwards the same request, repeated by polling and when the
 * countdown ends, feeds UpdateUI, which keeps the newest record in m_data. GoToBoss takes the
 * coordinates from that record and asks the server only if they are missing.
 */
namespace Movra.Game;

/// <summary>Shows the state of the monster invasion, with a button that moves the map to its boss.</summary>
public class UIMonsterInvade : EventScreen
{
    /// <summary>The text keys of the invasion's states, indexed by the state's number.</summary>
    public static readonly string[] StateTexts = ["", "word_Waken", "word_Awake_Time", "word_Killed", "word_Escaped"];

    private const int Awake = 1, MinTapInterval = 3;

    private JsonTree m_data = JsonTree.Empty;
    private int m_nextTapTime;

    private static WorldBossController bossCtl => Player.Need<WorldBossController>();

    public static void Show() => bossCtl.ViewWorldBoss(static reply => Open("MonsterInvadeUI", "data", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("period5");
        Object.ShowSampleRewards("WORLD_BOSS");
        UpdateUI(e.ps.SubTree("data"));
        Poll(() => bossCtl.ViewWorldBoss(WhileOpen(UpdateUI)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("rewardBtn", static () => UIMonsterInvadeReward.Show("personal"));
        OnTap("rankBtn", static () => UIMonsterInvadeRank.Show("personal"));
        OnTap("KillBtn", GoToBoss);
    }

    private void UpdateUI(JsonTree reply)
    {
        m_data = reply;
        Object.StartCountdown("TimeCd", reply.GetInt("last_time"));
        RefreshAfter(reply.GetInt("last_time"), () => bossCtl.ViewWorldBoss(WhileOpen(UpdateUI)));
        // State 0 has an empty key and a number outside the table gives null, so both end here:
        // the record and countdown are already new, but texts, bar and button stay as they were.
        if (StateTexts.ElementAtOrDefault(reply.GetInt("fn")) is not { Length: > 0 } state)
            return;
        SetText("TimeTip", Text(state));
        SetText("TimeLeft", FormattableString.Invariant($"{reply.GetFloat("boss_hp")}%"));
        // The record holds a percentage: 40 is shown as "40%" and fills the bar to 0.4.
        xWidget<ProgressBar>("ProgressBar").Value = reply.GetFloat("boss_hp") / 100;
        foreach (var widgetName in (string[])["KillBtn", "ProgressBar"])
            SetActive(widgetName, reply.GetInt("fn") == Awake);
    }

    private void GoToBoss()
    {
        // A tap at second 100 stores 103, so taps up to and including 103 are refused. A refused
        // tap doesn't extend the wait.
        if (Now <= m_nextTapTime)
        {
            ShowMessage("refresh_cooldown");
            return;
        }
        m_nextTapTime = Now + MinTapInterval;
        if (!TryGoToBoss(m_data))
            bossCtl.ViewWorldBoss(WhileOpen(reply =>
            {
                if (!TryGoToBoss(reply))
                    ShowMessage("msg_not_refresh");
            }));
    }

    private bool TryGoToBoss(JsonTree bossData)
    {
        if (!bossData.ContainsKey("x") || !bossData.ContainsKey("y"))
            return false;
        GoToMap(bossData.GetInt("x"), bossData.GetInt("y"));
        return true;
    }
}
