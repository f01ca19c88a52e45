namespace Movra.Game;

public static partial class WeakGuideManager
{
    private const string PointDown = "1";

    public static void excuteGuide(JsonTree? row)
    {
        if (row is null)
            return;
        if (row.GetString("pre_id") is { Length: > 0 } previousId && !IsDone(previousId))
        {
            Log.Info("WeakGuideManager excuteGuide pre_id is not finsh " + previousId);
            return;
        }
        var uiMgr = UIMgr.instance;
        var parameter = GuideObj.TextAt(row, "actionParam");
        switch (row.GetString("action"))
        {
            case EnumGuideAction.clickRect:
                var column = GuideObj.TextAt(row, "actionParam3D") != "" ? "actionParam3D" : "actionParam";
                StartWeakGuide(GuideActionManager.GetClickRect(GuideObj.TextAt(row, column)), row,
                    GuideObj.TextAt(row, column, 1));
                break;
            case EnumGuideAction.moveHeroToPos:
                StartWeakGuide(GuideActionManager.GetClickRect("freeHero" + row.GetString("heroId")), row, PointDown);
                break;
            case EnumGuideAction.clickHeroInTeamRect:
                CheckHeroInTeam(row);
                break;
            case EnumGuideAction.checkHeroUpgrade:
                CheckHeroAction(parameter, row);
                break;
            case EnumGuideAction.openPanel:
                uiMgr.ShowUI(parameter);
                FinishWeakGuide(row);
                break;
            case EnumGuideAction.closeAllUI:
                uiMgr.ClosePanelUI();
                FinishWeakGuide(row);
                break;
            case EnumGuideAction.miniWorldGuide:
                uiMgr.OnEvent("MiniWorldGuideUI", parameter);
                FinishWeakGuide(row);
                break;
            case EnumGuideAction.findBuildingById:
                Player.GetZubCityController().FindBuildingById(parameter, showArrow: true);
                setGuideFinish(row.GetString("id"));
                break;
            case EnumGuideAction.gotoGuildPlace:
                Store.SetBool("group.posLinkClicked", true, fireEvent: false);
                var allianceCentre = Store.GetSubJsonTree("group.union_center_pos") ?? JsonTree.Empty;
                UIWorldMap.GoTo(allianceCentre.GetInt("k"), allianceCentre.GetInt("x"), allianceCentre.GetInt("y"));
                break;
            case EnumGuideAction.showGuideChoice:
                UIWeakGuideDialog.Show(row.GetSubJsonTree("text") ?? JsonTree.Empty, row.GetString("id"));
                break;
            case EnumGuideAction.showGuideDlg:
                TriggerDlgWeakGuide(row);
                break;
            case EnumGuideAction.goToStep:
                GoToStep(row);
                break;
            case EnumGuideAction.cleanGuide:
                foreach (var id in GuideObj.Texts(row, "actionParam"))
                    PreferenceStore.Current.SetInt(KeyOf(id), 0);
                break;
        }
    }

    public static void StartWeakGuide(SceneObject? target, JsonTree row, string direction)
    {
        if (target != null && target.ActiveInHierarchy && !UIScreenMask.IsCovered(target))
            ArrowManager.ShowArrowByWeakGuide(target, row, direction);
    }

    public static void TriggerDlgWeakGuide(JsonTree row) => UIGuideDlg.Show(
        new GuideObj("", JsonTree.Empty) { actionParam = GuideObj.ListAsTree(row, "text"),
            callback = () => FinishWeakGuide(row) });

    /// <summary>Runs the hint whose id is in "nextStep". <see cref="CanImproveLineUp"/> has set this id.</summary>
    public static void GoToStep(JsonTree row)
    {
        if (row.GetString("nextStep") is not { Length: > 0 } id)
            return;
        if (GetGuideByID(id) is not { } next)
            Log.Warning("eeeeeeeeeee GoToStep null " + id);
        else if (!IsDone(id))
            excuteGuide(next);
    }

    /// <summary>
    /// Shows how to improve the line-up if its last hero is at level 1. With the parameter "up", points at the best
    /// hero outside the line-up; with "down", at the last hero if the best one outside is better.
    /// </summary>
    public static void CheckHeroInTeam(JsonTree row)
    {
        if (GetLineUp() is not [.., var last] || last.GetInt("lv") != 1
            || GetHeroesOutsideLineUp() is not [var best, ..])
            return;
        var mode = GuideObj.TextAt(row, "actionParam");
        var id = best.GetString("id");
        if (mode == "up")
        {
            Player.FireEvent(CommonEventName.LookAt_Hero, JsonTree.Create("heroId", id));
            StartWeakGuide(GuideActionManager.GetClickRect("up_hero_" + id), row, PointDown);
        }
        else if (mode == "down" && HeroController.GetHeroSortValue(last) < HeroController.GetHeroSortValue(best))
        {
            StartWeakGuide(GuideActionManager.GetClickRect("down_hero_" + last.GetString("id")), row, PointDown);
        }
    }

    /// <summary>
    /// Suggests levelling up the hero with the lowest level, and points at the button that opens the list of heroes.
    /// Does nothing for types other than "Upgrade".
    /// </summary>
    public static void CheckHeroAction(string type, JsonTree row)
    {
        if (type != "Upgrade" || Heroes.SortUnLockHero().MinBy(static hero => hero.GetInt("lv")) is not { } weakest)
            return;
        _guideHero = JsonTree.Create("heroId", weakest.GetString("id"), "type", type);
        FinishWeakGuide(row);
        Player.FireEvent(CommonEventName.Show_MainUI_Btn_Arrow,
            JsonTree.Create("targetId", "HERO", "dir", ArrowDirection.BUTTOM));
        _lastResetHero = 0;
    }
}
