namespace Movra.Game;

/// <summary>The actions of guide steps and hints. A guide step with an unknown action is completed at once.</summary>
public static class EnumGuideAction
{
    public const string showGuideDlg = "showGuideDlg";
    public const string showScriptDlg = "showDlg";
    public const string moveToGrid = "moveToGrid";
    public const string selectBuildId = "selectBuildId";
    public const string addMask = "addMask";
    public const string building = "building";
    public const string clickRect = "clickRect";
    public const string clickRect2 = "clickRect2";
    public const string clickRectFree = "clickRectFree";
    public const string clickHeroInTeamRect = "clickHeroInTeamRect";
    public const string acceptTask = "acceptTask";
    public const string getTaskReward = "getTaskReward";
    public const string movePosToPos = "movePosToPos";
    public const string moveHeroToPos = "moveHeroToPos";
    public const string moveToNpc = "moveToNpc";
    public const string removeMask = "removeMask";
    public const string addFullMask = "addFullMask";
    public const string checkBuildComplete = "checkBuildComplete";
    public const string clickRectWaitEvent = "clickRectWaitEvent";
    public const string dispatchEvent = "dispatchEvent";
    public const string battleLookAt = "battleLookAt";
    public const string maskClose = "maskClose";
    public const string maskOpen = "maskOpen";
    public const string checkStep = "checkStep";
    public const string moveToGridPos = "moveToGridPos";
    public const string giveName = "giveName";
    public const string takeSword = "takeSword";
    public const string checkTaskState = "checkTaskState";
    public const string checkTaskId = "checkTaskId";
    public const string autoBattle = "autoBattle";
    public const string startBoomAtk = "startBoomAtk";
    public const string attackMonster = "attackMonster";
    public const string selectLord = "selectLord";
    public const string findRes = "findRes";
    public const string clickResTile = "clickResTile";
    public const string checkSocket = "checkSocket";
    public const string showGuideChoice = "showGuideChoice";
    public const string gotoGuildPlace = "gotoGuildPlace";
    public const string gotoScene = "gotoScene";
    public const string openPanel = "openPanel";
    public const string checkHeroUpgrade = "checkHeroUpgrade";
    public const string goToStep = "goToStep";
    public const string findBuildingById = "findBuildingById";
    public const string closeAllUI = "closeAllUI";
    public const string miniWorldGuide = "miniWorldGuide";
    public const string cleanGuide = "cleanGuide";
    public const string ClickBattleIsland = "ClickBattleIsland";
    public const string ShowBattleTips = "ShowBattleTips";
}
