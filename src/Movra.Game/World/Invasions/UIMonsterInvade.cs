namespace Movra.Game;

/// <summary>Shows the state of the monster invasion, with a button that moves the map to its boss.</summary>
public class UIMonsterInvade : EventScreen
{
    /// <summary>The text keys of the invasion's states, indexed by the state's number.</summary>
    public static readonly string[] StateTexts = ["", "word_Waken", "word_Awake_Time", "word_Killed", "word_Escaped"];

    private const int Awake = 1, MinTapInterval = 3;

    private JsonTree m_data = JsonTree.Empty;
    private int m_click_time;

    private static WorldBossController Boss => Player.Need<WorldBossController>();

    public static void Show() => Boss.ViewWorldBoss(static reply => Open("MonsterInvadeUI", "data", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Object.ShowBanner("period5");
        Object.ShowSampleRewards("WORLD_BOSS");
        UpdateUI(e.ps.SubTree("data"));
        Poll(() => Boss.ViewWorldBoss(WhileOpen(UpdateUI)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("rewardBtn", static () => UIMonsterInvadeReward.Show("personal"));
        OnTap("rankBtn", static () => UIMonsterInvadeRank.Show("personal"));
        OnTap("KillBtn", GoToBoss);
    }

    private void UpdateUI(JsonTree view)
    {
        m_data = view;
        Object.RunClock("TimeCd", view.GetInt("last_time"));
        RefreshAfter(view.GetInt("last_time"), () => Boss.ViewWorldBoss(WhileOpen(UpdateUI)));
        if (StateTexts.ElementAtOrDefault(view.GetInt("fn")) is not { Length: > 0 } state)
            return;
        SetText("TimeTip", Text(state));
        SetText("TimeLeft", FormattableString.Invariant($"{view.GetFloat("boss_hp")}%"));
        xWidget<ProgressBar>("ProgressBar").Value = view.GetFloat("boss_hp") / 100;
        foreach (var part in (string[])["KillBtn", "ProgressBar"])
            SetActive(part, view.GetInt("fn") == Awake);
    }

    private void GoToBoss()
    {
        if (Now <= m_click_time)
        {
            ShowMessage("refresh_cooldown");
            return;
        }
        m_click_time = Now + MinTapInterval;
        if (!TryGoToBoss(m_data))
            Boss.ViewWorldBoss(WhileOpen(view =>
            {
                if (!TryGoToBoss(view))
                    ShowMessage("msg_not_refresh");
            }));
    }

    private bool TryGoToBoss(JsonTree view)
    {
        if (!view.ContainsKey("x") || !view.ContainsKey("y"))
            return false;
        GoToMap(view.GetInt("x"), view.GetInt("y"));
        return true;
    }
}
