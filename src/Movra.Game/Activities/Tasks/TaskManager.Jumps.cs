using static Movra.Game.TASK_SUB_TYPE;

namespace Movra.Game;

// Takes the player to the screen, building or map position where a task can be done.
public sealed partial class TaskManager
{
    private const string Sawmill = "B3", Barracks = "B7", Tavern = "B15", LoveHouse = "B35", DanceSlot = "girl_td";

    /// <summary>
    /// The castle level from which a monster task opens the map's search. Below it, an arrow points to the map's button
    /// instead.
    /// </summary>
    private const int MinCastleForSearch = 9;

    private const int ProductionBuffs = 6;

    private static ZubCityController City => Player.GetZubCityController();

    public void JumpGrowTask(TaskObj task)
    {
        waitTask = task;
        Action? jump = (TASK_SUB_TYPE)task.type switch
        {
            PASS_FB => GoToConquest,
            BUILDING or BUILDING_UPGRADE => () => GoToBuilding(task),
            TRAINING_SOLIDER => () =>
                OpenBuildingMenu(FindSlot(ConfigManager.GetConfig("soldier", task.target)?.GetString("up_need_build"))),
            WEAR_EQUIPMENT or RANK_UPGRADE or HERO_UP_STAR or HERO_UP_LV or HERO_SKILL => () => OpenFeature("HERO"),
            GET_HERO or HERO_NUM => () => PointAtSlot(FindSlot(Tavern)),
            LORD_LV => UILordInfo.Show,
            INSTITUTE_LV or TECH_LV or FIRST_TECH_LV => () => OpenBuildingMenu(FindSlot(EnumBuildName.Institute)),
            CURE_SOLDIER => () => City.FindBuildingById("B17", showArrow: true),
            LORD_EQ_LV or LORD_EQ_QUALITY => UIForgeBuildingEntry.Show,
            PVP_PK or ENTER_PVP_PK => OpenArena,
            TALENT_LV => () => UILordTech.Show(task.target),
            Change_Name => () => UIStrongestUnionChangeName.Show("changeName", "CN1"),
            Enter_Kingdom => () => PointOnMainScreen("World"),
            Collection_Res => () => SearchMap(MAP_TP.RES, task.targetState, task.target),
            GET_HERO_2 => () => PointOnMainScreen("HERO"),
            Train_Trap => () => PointAtSlot(FindSlot("B2")),
            GIRL_FIND => () => PointAtSlotAndHideQueues(FindSlot(LoveHouse)),
            GIRL_DANCE => () => PointAtSlotAndHideQueues(DanceSlot),
            GIRL_LOVE => UILover.ShowIfOpen,
            CHILD_NAME or CHILD_LV => UILoverChild.Show,
            MONSTER_LV => () => GoToMonsters(task.targetState),
            MONSTER_NUM => () => GoToMonsters(0),
            LAIR_LV => () => SearchMap(MAP_TP.BOSS, task.targetState),
            LAIR_NUM => () => SearchMap(MAP_TP.BOSS, 0),
            _ => null,
        };
        jump?.Invoke();
    }

    /// <param name="type">The type of the daily task, a <see cref="TASK_SUB_TYPE"/>.</param>
    public void JumpDailyTask(int type)
    {
        Action? jump = (TASK_SUB_TYPE)type switch
        {
            // Opens the campaign, because daily tasks count its battles. For growth tasks, PASS_FB means conquered
            // islands.
            PASS_FB or BARRIER_REWARD => () => OpenFeature("BARRIERALL"),
            UNION_CHAT => static () => GoToAlliance(UIChat.ShowUnion),
            HAVREST => () => PointAtSlot(City.FindBuild(Sawmill, false)),
            TRAINING_SOLIDER => () => PointAtSlot(City.FindBuild(Barracks, false)),
            ENTER_DUP when Player.GetCrossWarController().IsJoinCrossWar(false) => () =>
                UIMgr.instance.ShowMessage("msg_crossbattle_6"),
            ENTER_DUP => OpenArena,
            UNION_MEMBER => static () => GoToAlliance(UIStrongestUnionHelpFunction.Show),
            UNION_TECHNOLOG => static () => GoToAlliance(UIStrongestUnionTech.Show),
            TAVERN_LOTTERY => () => PointAtSlot(City.FindBuild(Tavern, false)),
            ONLINE_REWARD => UIStoredValueNew.Show,
            RESOURCE_MINING => () => SearchMap(MAP_TP.RES, 0),
            Type_Monster => () => SearchMap(MAP_TP.NPC, 0),
            Type_Lair => () => SearchMap(MAP_TP.BOSS, 0),
            Plunder_Resource => () => UIWorldMap.Show(null),
            LOVER_GAME => UILover.ShowIfOpen,
            GIRL_FIND_DAILY => () => OpenFeature("B33"),
            RESG_R => () => UICastleBuildingIncrease.Show(ProductionBuffs),
            ESSENCE => UIAlchemy.Show,
            _ => null,
        };
        jump?.Invoke();
    }

    private static void OpenFeature(string id) => UIFunctionButton.OpenWindow(id, null);

    private static void OpenArena() => UIArenaNew.Show(1);

    private static void SearchMap(MAP_TP kind, int level, string? resource = null) =>
        UIWorldMap.openSearchRes((int)kind, level, resource);

    private static void GoToConquest()
    {
        var conquest = Player.GetCTOController();
        if (conquest.GetEnterType(conquest.CurLevel) != 1)
            conquest.EnterScene();
        else if (UIMain.inCity)
            ToIsland();
        else
            UIMain.ReturnToCity(ToIsland);

        void ToIsland()
        {
            var island = CTOMapController.Current?.GetLevelIslandIdu(NumberFormat.LevelKey(conquest.CurLevel), null);
            if (island != null)
                ArrowManager.ShowArrowByIsland(island.FindDeep("fireBtnPoint"));
        }
    }

    /// <summary>
    /// Opens a page for alliance members. A player without an alliance sees the page for joining one instead.
    /// </summary>
    private static void GoToAlliance(Action open)
    {
        var features = Player.GetFeatureController();
        if (!features.CheckFeatureIsUnlock("UNION"))
            UIMgr.instance.ShowMessage(features.GetUnlockTip("UNION"));
        else if (Player.GetPropController().GetString("group.gid").Length == 0)
            UIStrongestUnionJoin.Show(false);
        else
            open();
    }

    private static CTOMapDataController? Islands => CTOMapDataController.instance;

    private static string? FindSlot(string? buildingType) =>
        buildingType is null ? null : City.GetBuildIduById(buildingType);

    private static void MoveToSlot(string? slot, Action<string> arrived)
    {
        if (string.IsNullOrEmpty(slot))
            return;
        ZhuChengCityController.MoveToBuildIdu(slot, () =>
        {
            UIMgr.instance.CloseUI("ScreenMaskUI");
            arrived(slot);
        });
    }

    /// <summary>
    /// Moves the view to a building and opens its menu, unless the advisor's dialog has opened on the way, because the
    /// menu would cover it.
    /// </summary>
    private static void OpenBuildingMenu(string? slot) => MoveToSlot(slot, static there =>
    {
        if (UIMgr.instance.IsUIActive(UIGuideDlg.Screen))
            instance.waitTask = null;
        else
            City.cityRoot?.FindDeep("building/" + there)?.GetComponent<SceneItem>()?.ShowMenuBtn();
    });

    private static void PointAtSlot(string? slot) =>
        MoveToSlot(slot, static there => ArrowManager.ShowArrowByBuildIds(there, false));

    private static void PointAtSlotAndHideQueues(string? slot)
    {
        // Opens the dancer's screen if the city doesn't show her. Only the flat version of the city does.
        if (slot == DanceSlot && City.cityRoot?.FindDeep("building/" + slot) == null)
        {
            OpenFeature("DANCE");
            return;
        }
        PointAtSlot(slot);
        Player.FireEvent("Show_MainUI_Queue_View", JsonTree.Create("isShow", false));
    }

    private static void PointOnMainScreen(string child)
    {
        var screens = UIMgr.instance;
        if (screens.IsUIActive("UIMainUI") && !screens.IsUIActive("WorldMapUI"))
            ArrowManager.ShowArrowAtObj(screens.GetUI("UIMainUI")!.FindDeep(child), ArrowDirection.BUTTOM, "", 0, null);
    }

    private void GoToMonsters(int level)
    {
        if (City.castleLevel < MinCastleForSearch)
        {
            // Waits until the screen from which the player came has closed.
            GlobalManager.instance.DelayCall(0.2f, static _ => PointOnMainScreen("World"),
                "Error From TaskManager.JumpGrowTask, ");
            return;
        }
        waitTask = null;
        SearchMap(MAP_TP.NPC, level);
    }

    /// <summary>
    /// Moves to the highest building of the task's type that is still below the required level. If there is none, moves
    /// to a free plot or explains why there is no plot.
    /// </summary>
    private void GoToBuilding(TaskObj task)
    {
        var type = task.target == "build" ? EnumBuildName.Castle : task.target;
        var own = City.GetBuildListInfoById(type).Where(building => building.GetInt("build_lv") < task.targetState)
            .MaxBy(building => (building.GetInt("build_lv"), City.BuildingIsInQueue(building.GetString("build_idu"))));
        if ((own?.GetString("build_idu") ?? City.FindBuild(type, true)) is { Length: > 0 } slot)
        {
            if (own is null)
                MoveToSlot(slot, plot => UIBuildBuildingInfo.Show(type, int.Parse(plot, CultureInfo.InvariantCulture)));
            else if (City.BuildingIsInQueue(slot))
                PointAtSlot(slot);
            else
                OpenBuildingMenu(slot);
            return;
        }
        if (Islands is { nextMergeIslandIdu: > 0 } && UIMain.inCity)
        {
            GlobalManager.instance.StartRoutine(WaitForIsland(task));
            return;
        }
        waitTask = null;
        var needsIsland = City.HasSlotOnUnconqueredIsland(type);
        UIMgr.instance.ShowMessage(needsIsland
            ? Localization.Format("plot_on_island", BuildingScreens.Title(type))
            : Localization.Get("no_free_plot"));
        if (needsIsland)
            GoToConquest();
    }

    /// <summary>
    /// Waits until a newly conquered island has joined the city, because the island may provide the missing plot.
    /// </summary>
    private IEnumerator WaitForIsland(TaskObj task)
    {
        yield return Wait.Until(static () => Islands is not { nextMergeIslandIdu: > 0 } || !UIMain.inCity);
        if (UIMain.inCity && waitTask == task)
            GoToBuilding(task);
    }
}
