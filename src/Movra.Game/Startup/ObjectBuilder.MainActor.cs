namespace Movra.Game;

public sealed partial class ObjectBuilder
{
    /// <summary>
    /// A coroutine that creates the main actor from the player's data. Its result is the new object, ready for use.
    /// </summary>
    public static IEnumerator CreateMainPlayer(JsonTree playerData)
    {
        if (GlobalManager.main_actor != null)
            GlobalManager.requestMgr.EndSession();
        var actor = new SceneObject();
        SceneObjectEx.SetParent(actor, GlobalManager.root);
        actor.Name = playerData.GetString("name");
        InitStore(actor, playerData);
        CheckInitKuvMainPlayerComponents(actor);
        EngineObject.Destroy(GlobalManager.main_actor);
        GlobalManager.main_actor = actor;

        var components = new List<XSmartBehaviour>();
        actor.GetComponents(components);
        // Doesn't wait for components that were disabled before their first frame, because they never start.
        for (var ready = false; !ready;)
        {
            ready = components.TrueForAll(static c => c == null || c.isStarted || !c.Enabled);
            yield return Wait.EndOfFrame;
        }
        // Stops if the player has signed out meanwhile.
        if (actor == null)
            yield break;
        foreach (var controller in components.OfType<XActorBehaviour>())
            if (controller != null && controller.isStarted)
                StartLate(controller);

        OtherManager.getInstance().initBattleSet();
        GlobalManager.instance.eventService.FireEvent("main_player_create", JsonTree.Empty);
        RememberPlayer(actor.GetMainActorController());
        yield return actor;
    }

    /// <summary>Adds the feature controllers, which start in this order.</summary>
    public static void CheckInitKuvMainPlayerComponents(SceneObject actor)
    {
        actor.CheckAddComponent<ZubPropController>();
        actor.CheckAddComponent<ZubSocketController>();
        actor.CheckAddComponent<ZubMsgDispatch>();
        actor.CheckAddComponent<PlayerLocalStorageController>();
        actor.CheckAddComponent<ItemController>();
        actor.CheckAddComponent<ZubItemController>();
        actor.CheckAddComponent<HeroController>();
        actor.CheckAddComponent<MainActorController>();
        actor.CheckAddComponent<EquipController>();
        actor.CheckAddComponent<WorldController>();
        actor.CheckAddComponent<ZubBookMarkController>();
        actor.CheckAddComponent<ZubMonsterController>();
        actor.CheckAddComponent<WorldLoginController>();
        actor.CheckAddComponent<FeatureController>();
        actor.CheckAddComponent<MainlineController>();
        actor.CheckAddComponent<ArenaController>();
        actor.CheckAddComponent<SkillController>();
        actor.CheckAddComponent<MailController>();
        actor.CheckAddComponent<ChatController>();
        actor.CheckAddComponent<CTOController>();
        actor.CheckAddComponent<ZubCityController>();
        actor.CheckAddComponent<ZubHospitalController>();
        actor.CheckAddComponent<SyncController>();
        actor.CheckAddComponent<ZubMountController>();
        actor.CheckAddComponent<GuideController>();
        actor.CheckAddComponent<ZubPayController>();
        actor.CheckAddComponent<ActivityController>();
        actor.CheckAddComponent<CompensationController>();
        actor.CheckAddComponent<LoverController>();
        actor.CheckAddComponent<GridTestController>();
        actor.CheckAddComponent<EffectTestController>();
        actor.CheckAddComponent<FindEnemyTestController>();
        actor.CheckAddComponent<FxTestController>();
        actor.CheckAddComponent<SkillTestController>();
        actor.CheckAddComponent<NotificationController>();
        actor.CheckAddComponent<GameCenterController>();
        actor.CheckAddComponent<ReviewController>();
        actor.CheckAddComponent<TitleController>();
        actor.CheckAddComponent<RankController>();
        actor.CheckAddComponent<ZubUnionController>();
        actor.CheckAddComponent<OnlineController>();
        actor.CheckAddComponent<ZubEmailController>();
        actor.CheckAddComponent<ZubLotteryController>();
        actor.CheckAddComponent<ZubShopController>();
        actor.CheckAddComponent<ZubActivityController>();
        actor.CheckAddComponent<ZubBuffController>();
        actor.CheckAddComponent<SuitController>();
        actor.CheckAddComponent<LordGeniusController>();
        actor.CheckAddComponent<GemController>();
        actor.CheckAddComponent<ServerListController>();
        actor.CheckAddComponent<VIPController>();
        actor.CheckAddComponent<WatchTowerController>();
        actor.CheckAddComponent<BuildingController>();
        actor.CheckAddComponent<SoldierController>();
        actor.CheckAddComponent<GuaJiController>();
        actor.CheckAddComponent<AccountController>();
        actor.CheckAddComponent<TreasureController>();
        actor.CheckAddComponent<MagicDoorController>();
        actor.CheckAddComponent<FriendController>();
        actor.CheckAddComponent<OtherController>();
        actor.CheckAddComponent<HallowController>();
        actor.CheckAddComponent<ZubChurchController>();
        actor.CheckAddComponent<WorldBossController>();
        actor.CheckAddComponent<FettersController>();
        actor.CheckAddComponent<DiceController>();
        actor.CheckAddComponent<ZubDailyActivityController>();
        actor.CheckAddComponent<ZubKingdomActivityController>();
        actor.CheckAddComponent<InviteController>();
        actor.CheckAddComponent<AutoCollectController>();
        actor.CheckAddComponent<LordTitleController>();
        actor.CheckAddComponent<CrossWarController>();
        actor.CheckAddComponent<ResController>();
        actor.CheckAddComponent<CTOMapDataController>();
        actor.CheckAddComponent<TaskController>();
    }

    /// <summary>
    /// Calls a controller's late start. Logs errors instead of passing them on, so that the player can use the other
    /// features.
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
    private static void InitStore(SceneObject actor, JsonTree properties)
    {
        actor.CheckAddComponent<EventController>();
        var store = actor.CheckAddComponent<PropController>();
        store.m_jsonTree = properties;
        store.SetString("camp", LocalUIDGenerator.NextUID(), false);
    }
}
