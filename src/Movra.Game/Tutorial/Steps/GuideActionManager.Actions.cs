using static Movra.Game.EnumGuideAction;

namespace Movra.Game;

public static partial class GuideActionManager
{
    private static GuideManager Guide => GlobalManager.instance.guideMgr;

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <summary>Runs a step. A battle is paused until the step is completed.</summary>
    public static void Run(GuideObj step)
    {
        if (GlobalManager.instance.currentBattleState is { name: not "City" } battle)
            battle.Pause();
        switch (step.action)
        {
            case showGuideDlg:
                UIGuideDlg.Show(step);
                break;
            case showScriptDlg:
                UIGuideHeroDlg.Show(step);
                break;
            case clickRect or clickRectFree or movePosToPos or moveHeroToPos:
                UIScreenMask.Show(step);
                break;
            case clickResTile:
                PointAtResourceTile(step);
                break;
            case ClickBattleIsland:
                PointAtIsland(step);
                break;
            case moveToGrid:
                ZhuChengCityController.MoveToBuildIdu(step.actionParamStr, () => Guide.CompleteGuideStep(step, true));
                break;
            case checkStep:
                Guide.CompleteGuideStep(step, false);
                SwitchStep(step);
                break;
            case checkBuildComplete:
                Guide.CompleteGuideStep(step, true);
                CheckBuild(step);
                break;
            case checkSocket:
                Guide.CompleteGuideStep(step, true);
                if (Player.GetComponent<ZubSocketController>() is not { isConnected: true })
                    RunById(step.Param(0));
                break;
            case checkTaskState when Player.GetTaskController().m_curTask is { fn: TaskObj.Complete } task
                && task.m_id == step.Param(0):
                RunById(step.Param(1));
                break;
            case checkTaskId:
                RunTaskStep(step);
                break;
            default:
                RunInstantAction(step);
                Guide.CompleteGuideStep(step, true);
                break;
        }
    }

    /// <summary>
    /// Runs the step in parameter 1 if the player has a building of the type in parameter 0 and it isn't being
    /// upgraded. Otherwise runs the step in parameter 2. Does nothing if the chosen step is already closed.
    /// </summary>
    public static void CheckBuild(GuideObj step)
    {
        var cityController = Player.GetZubCityController();
        var type = step.Param(0);
        var next = Guide.GetGuide(
            step.Param(string.IsNullOrEmpty(cityController.GetBuildIduById(type)) || cityController.BuildOnUpgrade(type)
                ? 2 : 1));
        if (!Guide.IsClose(next.recordId))
            Run(next);
    }

    /// <summary>Runs the step in parameter 0, or the step in parameter 1 if the first one is already closed.</summary>
    public static void SwitchStep(GuideObj step) =>
        RunById(step.Param(Guide.IsClose(Guide.GetGuide(step.Param(0)).recordId) ? 1 : 0));

    private static void RunById(string id) => Run(Guide.GetGuide(id));

    /// <summary>Carries out the actions that finish immediately.</summary>
    private static void RunInstantAction(GuideObj step)
    {
        switch (step.action)
        {
            case openPanel:
                UIMgr.instance.ShowUI(step.Param(0));
                break;
            case selectBuildId:
                Guide.m_jumpBuildId = step.actionParamStr;
                break;
            case findRes when FindNearestResourceTile() is { } tile:
                UIWorldMap.ShowAndMove(tile.GetInt("x"), tile.GetInt("y"), true, Player.GetZubPropController().k,
                    null, null, false);
                break;
            case "startAutoSkill":
                GlobalManager.instance.currentBattleState?.aPlayerFormation?.SetTeamAutoUseActiveSkill(true);
                break;
            case ShowBattleTips:
                UICTOBattleTips.Show();
                break;
            case "showNewHero":
                s_add_hero_data.Remove(step.Param(0));
                Player.GetGuideController().SetHandleState($"hero.{step.Param(0)}.activate", false);
                UIShowLotteryHero.Show(JsonTree.Create("hero_idu", step.Param(0)), false, null, false);
                break;
            case addFullMask:
                UIScreenMask.ShowFull(false);
                break;
            case removeMask or maskClose:
                UIMgr.instance.CloseUI(UIScreenMask.Screen);
                break;
        }
    }

    /// <summary>
    /// Runs the step that belongs to the current task. If that step is already closed, moves the guide's progress back
    /// to it, so that the steps after it can run again. If the task has no step, closes all steps up to the given one.
    /// </summary>
    private static void RunTaskStep(GuideObj step)
    {
        if (Player.GetTaskController().m_curTask is { } task
            && step.actionParam?.GetString(task.m_id) is { Length: > 0 } id)
        {
            var next = Guide.GetGuide(id);
            if (Guide.IsClose(next.recordId))
                Guide.closeID = next.recordId;
            Run(next);
            return;
        }
        Guide.closeID = step.recordId;
        UIMgr.instance.CloseUI(UIScreenMask.Screen);
        GuideManager.ResumeBattle();
        Guide.UpdateGuiding();
    }

    private static JsonTree? FindNearestResourceTile() =>
        Player.GetWorldController().FindNearestRes(EnumKingdom.TYPE_RES, ResType.ALL, null, 0, false);

    private static void PointAtResourceTile(GuideObj step)
    {
        if (FindNearestResourceTile() is { } tile)
        {
            var key = "item_"
                + WorldController.GetMapGridKey(Player.GetZubPropController().k, tile.GetInt("x"), tile.GetInt("y"));
            UIMgr.instance.OnEvent(UIWorldMap.Screen, nameof(UIWorldMap.AddClickRect), JsonTree.Create("key", key));
            step.actionParam = new JsonTree { prototype = step.actionParam, ["0"] = key };
        }
        UIScreenMask.Show(step);
    }

    private static void PointAtIsland(GuideObj step)
    {
        CTOMapController.Current?.GetLevelIslandIdu(step.Param(0).Split('_')[^1], null);
        UIScreenMask.Show(step);
    }
}
