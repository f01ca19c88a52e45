using static Movra.Game.TASK_SUB_TYPE;

namespace Movra.Game;

// Takes the player to the screen, building or map position where a task can be done.
public sealed partial class TaskManager
{
    private const string Sawmill = "B3", Barracks = "B7", Tavern = "B15", LoveHouse = "B35", DancerSlot = "girl_td";

    /// <summary>
    /// The castle level from which a monster task opens the map's search. Below it, an arrow points to the button that
    /// opens the map.
    /// </summary>
    private const int MinCastleForSearch = 9;

    private const int ProductionBuffSection = 6;

    private static ZubCityController CityController => Player.GetZubCityController();

    public void JumpGrowTask(TaskObj task)
    {
        waitTask = task;
        Action? jump = (TASK_SUB_TYPE)task.type switch
        {
            PASS_FB => GoToConquest,
            BUILDING or BUILDING_UPGRADE => () => GoToBuilding(task),
            TRAINING_SOLIDER or CURE_SOLDIER or LORD_EQ_LV or LORD_EQ_QUALITY
                when FindSlot(GetBuildingType(task)) == "" => () => GoToBuilding(task),
            TRAINING_SOLIDER => () => OpenBuildingMenu(FindSlot(GetBuildingType(task))),
            WEAR_EQUIPMENT or RANK_UPGRADE or HERO_UP_STAR or HERO_UP_LV or HERO_SKILL => () => OpenFeature("HERO"),
            GET_HERO or HERO_NUM => () => PointAtSlot(FindSlot(Tavern)),
            LORD_LV => UILordInfo.Show,
            INSTITUTE_LV or TECH_LV or FIRST_TECH_LV => () => OpenBuildingMenu(FindSlot(EnumBuildName.Institute)),
            CURE_SOLDIER => () => CityController.FindBuildingById("B17", showArrow: true),
            LORD_EQ_LV or LORD_EQ_QUALITY => UIForgeBuildingEntry.Show,
            PVP_PK or ENTER_PVP_PK => OpenArena,
            TALENT_LV => () => UILordTech.Show(task.target),
            Change_Name => () => UIStrongestUnionChangeName.Show("changeName", "CN1"),
            Enter_Kingdom => () => PointAtMainScreenButton("World"),
            Collection_Res => () => SearchMap(MAP_TP.RES, task.targetState, task.target),
            GET_HERO_2 => () => PointAtMainScreenButton("HERO"),
            Train_Trap => () => PointAtSlot(FindSlot("B2")),
            GIRL_FIND => () => PointAtSlotAndHideQueues(FindSlot(LoveHouse)),
            GIRL_DANCE => () => PointAtSlotAndHideQueues(DancerSlot),
            GIRL_LOVE => UILover.ShowIfUnlocked,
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
        // Otherwise the map's search would select the target of the growth task that the player started before.
        waitTask = null;
        Action? jump = (TASK_SUB_TYPE)type switch
        {
            // Opens the campaign, because daily tasks count its battles. For growth tasks, PASS_FB means conquered
            // islands.
            PASS_FB or BARRIER_REWARD => () => OpenFeature("BARRIERALL"),
            UNION_CHAT => static () => GoToAlliance(UIChat.ShowUnionChannel),
            HAVREST => () => PointAtSlot(CityController.FindBuild(Sawmill, false)),
            TRAINING_SOLIDER => () => PointAtSlot(CityController.FindBuild(Barracks, false)),
            ENTER_DUP when Player.GetCrossWarController().IsJoinCrossWar(false) => () =>
                UIMgr.instance.ShowMessage("msg_crossbattle_6"),
            ENTER_DUP => OpenArena,
            UNION_MEMBER => static () => GoToAlliance(UIStrongestUnionHelpFunction.Show),
            UNION_TECHNOLOG => static () => GoToAlliance(UIStrongestUnionTech.Show),
            TAVERN_LOTTERY => () => PointAtSlot(CityController.FindBuild(Tavern, false)),
            ONLINE_REWARD => UIStoredValueNew.Show,
            RESOURCE_MINING => () => SearchMap(MAP_TP.RES, 0),
            Type_Monster => () => SearchMap(MAP_TP.NPC, 0),
            Type_Lair => () => SearchMap(MAP_TP.BOSS, 0),
            Plunder_Resource => () => UIWorldMap.Show(null),
            LOVER_GAME => UILover.ShowIfUnlocked,
            GIRL_FIND_DAILY => () => OpenFeature("B33"),
            RESG_R => () => UICastleBuildingIncrease.Show(ProductionBuffSection),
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
            PointAtIsland();
        else
            UIMain.ReturnToCity(PointAtIsland);

        void PointAtIsland()
        {
            var island = CTOMapController.Current?.GetLevelIslandIdu(NumberFormat.ToInvariant(conquest.CurLevel), null);
            if (island != null)
                ArrowManager.ShowArrowByIsland(island.FindDeep("fireBtnPoint"));
        }
    }

    /// <summary>
    /// Opens an alliance screen. A player without an alliance sees the screen for joining one instead, or a message if
    /// alliances aren't unlocked yet.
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

    private static CTOMapDataController? IslandData => CTOMapDataController.instance;

    private static string FindSlot(string buildingType) => CityController.GetBuildIduById(buildingType);

    /// <summary>Returns the type of building that a task asks for or in which it is done.</summary>
    private static string GetBuildingType(TaskObj task) => (TASK_SUB_TYPE)task.type switch
    {
        TRAINING_SOLIDER => TroopTable.Row(task.target).GetString("up_need_build"),
        CURE_SOLDIER => EnumBuildName.Hospital,
        LORD_EQ_LV or LORD_EQ_QUALITY => EnumBuildName.Blacksmith,
        _ => task.target == "build" ? EnumBuildName.Castle : task.target,
    };

    private static void MoveToSlot(string? slotId, Action<string> onArrived)
    {
        if (string.IsNullOrEmpty(slotId))
            return;
        ZhuChengCityController.MoveToBuildIdu(slotId, () =>
        {
            UIMgr.instance.CloseUI("ScreenMaskUI");
            onArrived(slotId);
        });
    }

    /// <summary>
    /// Moves the view to a building and opens its menu. Leaves the menu closed if the advisor's dialog is open by then,
    /// because the menu would cover it.
    /// </summary>
    private static void OpenBuildingMenu(string? slotId) => MoveToSlot(slotId, static arrivedSlotId =>
    {
        if (UIMgr.instance.IsUIActive(UIGuideDlg.Screen))
            instance.waitTask = null;
        else
            CityController.cityRoot?.FindDeep("building/" + arrivedSlotId)?.GetComponent<SceneItem>()?.ShowMenuBtn();
    });

    private static void PointAtSlot(string? slotId) =>
        MoveToSlot(slotId, static arrivedSlotId => ArrowManager.ShowArrowByBuildIds(arrivedSlotId, false));

    private static void PointAtSlotAndHideQueues(string? slotId)
    {
        // Opens the dancer's screen directly if the city doesn't show her. Only the 2D version of the city does.
        if (slotId == DancerSlot && CityController.cityRoot?.FindDeep("building/" + slotId) == null)
        {
            OpenFeature("DANCE");
            return;
        }
        PointAtSlot(slotId);
        Player.FireEvent("Show_MainUI_Queue_View", JsonTree.Create("isShow", false));
    }

    private static void PointAtMainScreenButton(string child)
    {
        var screens = UIMgr.instance;
        if (screens.IsUIActive("UIMainUI") && !screens.IsUIActive("WorldMapUI"))
            ArrowManager.ShowArrowAtObj(screens.GetUI("UIMainUI")!.FindDeep(child), ArrowDirection.BUTTOM, "", 0, null);
    }

    private void GoToMonsters(int level)
    {
        if (CityController.castleLevel < MinCastleForSearch)
        {
            // Gives the screen from which the player came time to close.
            GlobalManager.instance.DelayCall(0.2f, static _ => PointAtMainScreenButton("World"),
                "Error From TaskManager.JumpGrowTask, ");
            return;
        }
        waitTask = null;
        SearchMap(MAP_TP.NPC, level);
    }

    /// <summary>
    /// Moves to the highest building of the required type that is still below the required level. Otherwise moves to a
    /// free plot, or explains that there is none.
    /// </summary>
    private void GoToBuilding(TaskObj task)
    {
        var type = GetBuildingType(task);
        var candidate = CityController.GetBuildListInfoById(type)
            .Where(building => building.GetInt("build_lv") < task.targetState)
            .MaxBy(building =>
                (building.GetInt("build_lv"), CityController.BuildingIsInQueue(building.GetString("build_idu"))));
        if ((candidate?.GetString("build_idu") ?? CityController.FindBuild(type, true)) is { Length: > 0 } slotId)
        {
            if (candidate is null)
                MoveToSlot(slotId, plotId =>
                    UIBuildBuildingInfo.Show(type, int.Parse(plotId, CultureInfo.InvariantCulture)));
            else if (CityController.BuildingIsInQueue(slotId))
                PointAtSlot(slotId);
            else
                OpenBuildingMenu(slotId);
            return;
        }
        if (IslandData is { nextMergeIslandIdu: > 0 } && UIMain.inCity)
        {
            GlobalManager.instance.StartRoutine(WaitForIsland(task));
            return;
        }
        waitTask = null;
        var needsIsland = CityController.HasSlotOnUnconqueredIsland(type);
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
        yield return Wait.Until(static () => IslandData is not { nextMergeIslandIdu: > 0 } || !UIMain.inCity);
        if (UIMain.inCity && waitTask == task)
            GoToBuilding(task);
    }
}
