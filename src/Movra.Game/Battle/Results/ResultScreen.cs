namespace Movra.Game;

/// <summary>The result screen of a battle, won or lost. Closing the screen also leaves the battle.</summary>
[RequiresChild("PlaybackBg/Playback", typeof(Button))]
public abstract class ResultScreen : CampaignScreen
{
    private const int FirstLevelWithReport = 5;

    private JsonTree? m_combatStat;

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_combatStat = e.ps.GetSubJsonTree("combatStat");
        SetActive("PlaybackBg", Campaign.GetLastLevelSort() >= FirstLevelWithReport);
        OnTap("Playback", () => UICombatStat.ShowUI(m_combatStat ??= CombatStatMgr.instance.GetCombatStat()));
    }

    public override void CloseUI() => RetureCity();

    /// <summary>Only closes the screen, while <see cref="CloseUI"/> also leaves the battle.</summary>
    [Callable]
    public void OnCustomClose() => base.CloseUI();

    /// <summary>
    /// Returns to where the player started the battle: the campaign map, the list of arena opponents or the city.
    /// </summary>
    public virtual void RetureCity()
    {
        switch (GlobalManager.instance.currentBattleState?.context?.pkType)
        {
            case BattleContext.CampaignPk:
                LeaveAndOpen(UILevel.Show);
                break;
            case BattleContext.ArenaPk:
                LeaveAndOpen(Player.GetArenaController().ShowLastArena);
                break;
            default:
                BackCity();
                break;
        }
    }

    public void BackCity()
    {
        UIMgr.instance.CloseUI(UILevel.Screen);
        LeaveAndOpen(null);
    }

    /// <summary>
    /// Enters the city and opens a screen there. Then shows screens that were waiting, such as a puzzle that the
    /// victory has opened.
    /// </summary>
    protected void LeaveAndOpen(Action? showScreen)
    {
        OnCustomClose();
        GlobalManager.instance.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return CityMgr.instance.EnterCityAsync(new JsonTree());
            showScreen?.Invoke();
            yield return Wait.Until(static () => !GlobalManager.requestMgr.isBusy);
            yield return UIOpenRecordMgr.instance.ShowWaitUIAsync();
        }
    }
}
