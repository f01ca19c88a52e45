using static Movra.Game.TASK_SUB_TYPE;

namespace Movra.Game;

// The ways to where tasks are done.
public sealed partial class TaskManager
{
    private const string Sawmill = "B3", Barracks = "B7", Tavern = "B15", LoveHouse = "B35", DanceSlot = "girl_td";

    /// <summary>
    /// From this level of the castle on, monsters are searched for; before, the player is shown the way to the map.
    /// </summary>
    private const int SearchCastle = 9;

    private const int ProductionBuffs = 6;

    private static ZubCityController City => Player.GetZubCityController();

    public void JumpGrowTask(TaskObj task)
    {
        waitTask = task;
        Action? jump = (TASK_SUB_TYPE)task.type switch
        {
            PASS_FB => ToConquest,
            BUILDING or BUILDING_UPGRADE => () => ToBuildingFor(task),
            TRAINING_SOLIDER => () =>
                OpenMenu(SlotOf(ConfigManager.GetConfig("soldier", task.target)?.GetString("up_need_build"))),
            WEAR_EQUIPMENT or RANK_UPGRADE or HERO_UP_STAR or HERO_UP_LV or HERO_SKILL => () => OpenFeature("HERO"),
            GET_HERO or HERO_NUM => () => PointAt(SlotOf(Tavern)),
            LORD_LV => UILordInfo.Show,
            INSTITUTE_LV or TECH_LV or FIRST_TECH_LV => () => OpenMenu(SlotOf(EnumBuildName.Institute)),
            CURE_SOLDIER => () => City.FindBuildingById("B17", showArrow: true),
            LORD_EQ_LV or LORD_EQ_QUALITY => UIForgeBuildingEntry.Show,
            PVP_PK or ENTER_PVP_PK => OpenArena,
            TALENT_LV => () => UILordTech.Show(task.target),
            Change_Name => () => UIStrongestUnionChangeName.Show("changeName", "CN1"),
            Enter_Kingdom => () => PointOnMainScreen("World"),
            Collection_Res => () => Search(MAP_TP.RES, task.targetState, task.target),
            GET_HERO_2 => () => PointOnMainScreen("HERO"),
            Train_Trap => () => PointAt(SlotOf("B2")),
            GIRL_FIND => () => PointClearOfQueues(SlotOf(LoveHouse)),
            GIRL_DANCE => () => PointClearOfQueues(DanceSlot),
            GIRL_LOVE => UILover.ShowIfOpen,
            CHILD_NAME or CHILD_LV => UILoverChild.Show,
            MONSTER_LV => () => ToMonsters(task.targetState),
            MONSTER_NUM => () => ToMonsters(0),
            LAIR_LV => () => Search(MAP_TP.BOSS, task.targetState),
            LAIR_NUM => () => Search(MAP_TP.BOSS, 0),
            _ => null,
        };
        jump?.Invoke();
    }

    /// <param name="type">The kind of daily task.</param>
    public void JumpDailyTask(int type)
    {
        Action? jump = (TASK_SUB_TYPE)type switch
        {
            // The day counts battles of the campaign, not islands.
            PASS_FB or BARRIER_REWARD => () => OpenFeature("BARRIERALL"),
            UNION_CHAT => static () => ToAlliance(UIChat.ShowUnion),
            HAVREST => () => PointAt(City.FindBuild(Sawmill, false)),
            TRAINING_SOLIDER => () => PointAt(City.FindBuild(Barracks, false)),
            ENTER_DUP when Player.GetCrossWarController().IsJoinCrossWar(false) => () =>
                UIMgr.instance.ShowMessage("msg_crossbattle_6"),
            ENTER_DUP => OpenArena,
            UNION_MEMBER => static () => ToAlliance(UIStrongestUnionHelpFunction.Show),
            UNION_TECHNOLOG => static () => ToAlliance(UIStrongestUnionTech.Show),
            TAVERN_LOTTERY => () => PointAt(City.FindBuild(Tavern, false)),
            ONLINE_REWARD => UIStoredValueNew.Show,
            RESOURCE_MINING => () => Search(MAP_TP.RES, 0),
            Type_Monster => () => Search(MAP_TP.NPC, 0),
            Type_Lair => () => Search(MAP_TP.BOSS, 0),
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

    private static void Search(MAP_TP kind, int level, string? resource = null) =>
        UIWorldMap.openSearchRes((int)kind, level, resource);

    private static void ToConquest()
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
            var island = CTOMapController.Current?.GetLevelIslandIdu(NumberFormat.Key(conquest.CurLevel), null);
            if (island != null)
                ArrowManager.ShowArrowByIsland(island.FindDeep("fireBtnPoint"));
        }
    }

    /// <summary>Opens a page for members, or leads to where one becomes a member.</summary>
    private static void ToAlliance(Action open)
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

    private static string? SlotOf(string? buildingType) =>
        buildingType is null ? null : City.GetBuildIduById(buildingType);

    private static void GoTo(string? slot, Action<string> arrived)
    {
        if (string.IsNullOrEmpty(slot))
            return;
        ZhuChengCityController.MoveToBuildIdu(slot, () =>
        {
            UIMgr.instance.CloseUI("ScreenMaskUI");
            arrived(slot);
        });
    }

    /// <summary>The menu would cover the advisor who has begun to speak on the way.</summary>
    private static void OpenMenu(string? slot) => GoTo(slot, static there =>
    {
        if (UIMgr.instance.IsUIActive(UIGuideDlg.Screen))
            instance.waitTask = null;
        else
            City.cityRoot?.FindDeep("building/" + there)?.GetComponent<SceneItem>()?.ShowMenuBtn();
    });

    private static void PointAt(string? slot) =>
        GoTo(slot, static there => ArrowManager.ShowArrowByBuildIds(there, false));

    private static void PointClearOfQueues(string? slot)
    {
        // Only the flat city has a dancer to point at.
        if (slot == DanceSlot && City.cityRoot?.FindDeep("building/" + slot) == null)
        {
            OpenFeature("DANCE");
            return;
        }
        PointAt(slot);
        Player.FireEvent("Show_MainUI_Queue_View", JsonTree.Create("isShow", false));
    }

    private static void PointOnMainScreen(string child)
    {
        var screens = UIMgr.instance;
        if (screens.IsUIActive("UIMainUI") && !screens.IsUIActive("WorldMapUI"))
            ArrowManager.ShowArrowAtObj(screens.GetUI("UIMainUI")!.FindDeep(child), ArrowDirection.BUTTOM, "", 0, null);
    }

    private void ToMonsters(int level)
    {
        if (City.castleLevel < SearchCastle)
        {
            // The screen that the player came from closes first.
            GlobalManager.instance.DelayCall(0.2f, static _ => PointOnMainScreen("World"),
                "Error From TaskManager.JumpGrowTask, ");
            return;
        }
        waitTask = null;
        Search(MAP_TP.NPC, level);
    }

    /// <summary>To the building that is closest to what a task asks for, or to a plot for a new one.</summary>
    private void ToBuildingFor(TaskObj task)
    {
        var type = task.target == "build" ? EnumBuildName.Castle : task.target;
        var own = City.GetBuildListInfoById(type).Where(building => building.GetInt("build_lv") < task.targetState)
            .MaxBy(building => (building.GetInt("build_lv"), City.BuildingIsInQueue(building.GetString("build_idu"))));
        if ((own?.GetString("build_idu") ?? City.FindBuild(type, true)) is { Length: > 0 } slot)
        {
            if (own is null)
                GoTo(slot, plot => UIBuildBuildingInfo.Show(type, int.Parse(plot, CultureInfo.InvariantCulture)));
            else if (City.BuildingIsInQueue(slot))
                PointAt(slot);
            else
                OpenMenu(slot);
            return;
        }
        if (Islands is { nextMergeIslandIdu: > 0 } && UIMain.inCity)
        {
            GlobalManager.instance.StartRoutine(AwaitIsland(task));
            return;
        }
        waitTask = null;
        var needsIsland = City.HasSlotOnIsland(type);
        UIMgr.instance.ShowMessage(needsIsland
            ? Localization.Format("plot_on_island", BuildingScreens.Title(type))
            : Localization.Get("no_free_plot"));
        if (needsIsland)
            ToConquest();
    }

    /// <summary>An island that has just been won brings its place in a moment.</summary>
    private IEnumerator AwaitIsland(TaskObj task)
    {
        yield return Wait.Until(static () => Islands is not { nextMergeIslandIdu: > 0 } || !UIMain.inCity);
        if (UIMain.inCity && waitTask == task)
            ToBuildingFor(task);
    }
}
