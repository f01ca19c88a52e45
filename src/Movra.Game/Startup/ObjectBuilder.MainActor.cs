namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>
    /// A step routine that creates the main actor from the player's data. Its result is the new object, ready for use.
    /// </summary>
    public static IEnumerator CreateMainPlayer(JsonTree props)
    {
        if (GlobalManager.main_actor != null)
            GlobalManager.requestMgr.EndSession();
        var go = new SceneObject();
        SceneObjectEx.SetParent(go, GlobalManager.root);
        go.Name = props.GetString("name");
        InitStore(go, props);
        CheckInitKuvMainPlayerComponents(go);
        EngineObject.Destroy(GlobalManager.main_actor);
        GlobalManager.main_actor = go;

        var components = new List<XSmartBehaviour>();
        go.GetComponents(components);
        // Doesn't wait for components that were disabled before their first frame, because they never start.
        for (var ready = false; !ready;)
        {
            ready = components.TrueForAll(static c => c == null || c.isStarted || !c.Enabled);
            yield return Wait.EndOfFrame;
        }
        // The player may have signed out meanwhile.
        if (go == null)
            yield break;
        foreach (var controller in components.OfType<XActorBehaviour>())
            if (controller != null && controller.isStarted)
                StartLate(controller);

        OtherManager.getInstance().initBattleSet();
        GlobalManager.instance.eventService.FireEvent("main_player_create", JsonTree.Empty);
        RememberPlayer(go.GetMainActorController());
        yield return go;
    }

    /// <summary>Adds the feature controllers. They start and receive events in this order.</summary>
    public static void CheckInitKuvMainPlayerComponents(SceneObject go)
    {
        go.CheckAddComponent<ZubPropController>();
        go.CheckAddComponent<ZubSocketController>();
        go.CheckAddComponent<ZubMsgDispatch>();
        go.CheckAddComponent<PlayerLocalStorageController>();
        go.CheckAddComponent<ItemController>();
        go.CheckAddComponent<ZubItemController>();
        go.CheckAddComponent<HeroController>();
        go.CheckAddComponent<MainActorController>();
        go.CheckAddComponent<EquipController>();
        go.CheckAddComponent<WorldController>();
        go.CheckAddComponent<ZubBookMarkController>();
        go.CheckAddComponent<ZubMonsterController>();
        go.CheckAddComponent<WorldLoginController>();
        go.CheckAddComponent<FeatureController>();
        go.CheckAddComponent<MainlineController>();
        go.CheckAddComponent<ArenaController>();
        go.CheckAddComponent<SkillController>();
        go.CheckAddComponent<MailController>();
        go.CheckAddComponent<ChatController>();
        go.CheckAddComponent<CTOController>();
        go.CheckAddComponent<ZubCityController>();
        go.CheckAddComponent<ZubHospitalController>();
        go.CheckAddComponent<SyncController>();
        go.CheckAddComponent<ZubMountController>();
        go.CheckAddComponent<GuideController>();
        go.CheckAddComponent<ZubPayController>();
        go.CheckAddComponent<ActivityController>();
        go.CheckAddComponent<CompensationController>();
        go.CheckAddComponent<LoverController>();
        go.CheckAddComponent<GridTestController>();
        go.CheckAddComponent<EffectTestController>();
        go.CheckAddComponent<FindEnemyTestController>();
        go.CheckAddComponent<FxTestController>();
        go.CheckAddComponent<SkillTestController>();
        go.CheckAddComponent<NotificationController>();
        go.CheckAddComponent<GameCenterController>();
        go.CheckAddComponent<ReviewController>();
        go.CheckAddComponent<TitleController>();
        go.CheckAddComponent<RankController>();
        go.CheckAddComponent<ZubUnionController>();
        go.CheckAddComponent<OnlineController>();
        go.CheckAddComponent<ZubEmailController>();
        go.CheckAddComponent<ZubLotteryController>();
        go.CheckAddComponent<ZubShopController>();
        go.CheckAddComponent<ZubActivityController>();
        go.CheckAddComponent<ZubBuffController>();
        go.CheckAddComponent<SuitController>();
        go.CheckAddComponent<LordGeniusController>();
        go.CheckAddComponent<GemController>();
        go.CheckAddComponent<ServerListController>();
        go.CheckAddComponent<VIPController>();
        go.CheckAddComponent<WatchTowerController>();
        go.CheckAddComponent<BuildingController>();
        go.CheckAddComponent<SoldierController>();
        go.CheckAddComponent<GuaJiController>();
        go.CheckAddComponent<AccountController>();
        go.CheckAddComponent<TreasureController>();
        go.CheckAddComponent<MagicDoorController>();
        go.CheckAddComponent<FriendController>();
        go.CheckAddComponent<OtherController>();
        go.CheckAddComponent<HallowController>();
        go.CheckAddComponent<ZubChurchController>();
        go.CheckAddComponent<WorldBossController>();
        go.CheckAddComponent<FettersController>();
        go.CheckAddComponent<DiceController>();
        go.CheckAddComponent<ZubDailyActivityController>();
        go.CheckAddComponent<ZubKingdomActivityController>();
        go.CheckAddComponent<InviteController>();
        go.CheckAddComponent<AutoCollectController>();
        go.CheckAddComponent<LordTitleController>();
        go.CheckAddComponent<CrossWarController>();
        go.CheckAddComponent<ResController>();
        go.CheckAddComponent<CTOMapDataController>();
        go.CheckAddComponent<TaskController>();
    }

    /// <summary>
    /// Calls a controller's late start. An error in one feature doesn't keep the player from using the others.
    /// </summary>
    private static void StartLate(XActorBehaviour controller)
    {
        try
        {
            ZubBridge.WithBackgroundRequests(controller.OnLateStart);
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    /// <summary>Stores the player's data for error reports that are sent before the next sign-in is complete.</summary>
    private static void RememberPlayer(MainActorController player)
    {
        var preferences = PreferenceStore.Current;
        preferences.SetString("actor_name", player.name);
        preferences.SetInt("actor_lv", player.level);
        preferences.SetString("actor_id", player.id);
        preferences.SetString("actor_uid", player.uidk);
        preferences.SetInt("actor_vip_level", player.vip_level);
    }

    /// <summary>
    /// Gives an actor its event service and its property store, and a unique "camp", which is its side in battles.
    /// </summary>
    private static void InitStore(SceneObject go, JsonTree props)
    {
        go.CheckAddComponent<EventController>();
        var store = go.CheckAddComponent<PropController>();
        store.m_jsonTree = props;
        store.SetString("camp", LocalUIDGenerator.NextUID(), false);
    }
}
