namespace Movra.Game;

/// <summary>Leads the city's hero by the player's input.</summary>
public class InputMgr : XSmartMonoSingleton<InputMgr>
{
    public enum enMainHeroState
    {
        ManualMove = 0,
        AutoCutTree = 1,
        MoveToPos = 2,
    }

    public enMainHeroState mainHeroState { get; private set; }

    /// <summary>The hero that walks about in the city.</summary>
    [NotInTemplate]
    public SceneObject? m_mainHero { get; set; }

    /// <summary>What the player steers him with.</summary>
    [NotInTemplate]
    public XJoystick? m_joytick { get; set; }

    public void SetMainHeroState(enMainHeroState state)
    {
        mainHeroState = state;
        if (state != enMainHeroState.MoveToPos)
            PlayerPrefsManager.SetInt("AutoCutTree", (int)state);
        GlobalManager.instance.eventService.FireEvent("hero_state_change", JsonTree.Empty);
    }
}
