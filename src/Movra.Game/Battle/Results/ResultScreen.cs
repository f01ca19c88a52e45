namespace Movra.Game;

/// <summary>The end of a battle, won or lost. Closing it leaves the battle.</summary>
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

    /// <summary>Closes it without leaving the battle, which is about to be shown again.</summary>
    [Callable]
    public void OnCustomClose() => base.CloseUI();

    /// <summary>Goes back to where the battle was entered: a campaign's to its map, an arena's to its rivals.</summary>
    public virtual void RetureCity()
    {
        switch (GlobalManager.instance.currentBattleState?.context?.pkType)
        {
            case BattleContext.CampaignPk:
                LeaveFor(UILevel.Show);
                break;
            case BattleContext.ArenaPk:
                LeaveFor(Player.GetArenaController().ShowLastArena);
                break;
            default:
                BackCity();
                break;
        }
    }

    public void BackCity()
    {
        UIMgr.instance.CloseUI(UILevel.Screen);
        LeaveFor(null);
    }

    /// <summary>Enters the city and opens something there, and above it the puzzle that a victory has earned.</summary>
    protected void LeaveFor(Action? open)
    {
        OnCustomClose();
        GlobalManager.instance.StartRoutine(Run());

        IEnumerator Run()
        {
            yield return CityMgr.instance.EnterCityAsync(new JsonTree());
            open?.Invoke();
            yield return Wait.Until(static () => !GlobalManager.requestMgr.isBusy);
            yield return UIOpenRecordMgr.instance.ShowWaitUIAsync();
        }
    }
}
