namespace Movra.Game;

/// <summary>The events that guide steps and hints can wait for.</summary>
public static class EnumGuideType
{
    public const string EnterGame = "EnterGame";
    public const string EnterCity = "EnterCity";
    public const string EnterBattle = "EnterBattle";
    public const string BattleEnd = "BattleEnd";
    public const string ExitBattle = "ExitBattle";
    public const string GuideStepComplete = "GuideStepComplete";
    public const string WeakGuideStepComplete = "WeakGuideStepComplete";
    public const string EnterView = "EnterView";
    public const string ExitView = "ExitView";
    public const string StartBuild = "StartBuild";
    public const string BuildComplete = "BuildComplete";
    public const string MoveComplete = "MoveComplete";
    public const string PowerFull = "PowerFull";
    public const string RegisteredControl = "RegisteredControl";
    public const string EnterScene = "EnterScene";
    public const string TaskOver = "TaskOver";
    public const string UserStateChange = "UserStateChange";
    public const string HarvestSoldires = "HarvestSoldires";
    public const string FunUnlock = "FunUnlock";
    public const string FormationComplete = "FormationComplete";
    public const string FormationCompleteChangeHero = "FormationCompleteChangeHero";
    public const string BuildStartUpgrade = "BuildStartUpgrade";
    public const string StartCure = "StartCure";
    public const string NewChild = "NewChild";
    public const string ClickObj = "ClickObj";
    public const string CleanGuide = "cleanGuide";
    public const string SeparateIslandEnd = "SeparateIslandEnd";

    /// <summary>
    /// Fired when the player is idle in the city, no arrow is visible and the current task isn't complete.
    /// </summary>
    public const string Idle = "Idle";
}
