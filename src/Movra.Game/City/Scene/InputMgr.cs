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
}
