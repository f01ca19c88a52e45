namespace Movra.Game;

/// <summary>
/// Extension methods that return the components of scene objects. "Get" requires the component to exist; "Find" returns
/// null if it doesn't.
/// </summary>
public static class SceneObjectComponentEx
{
    /// <summary>Returns the object's component. Adds the component if it is missing.</summary>
    public static T CheckAddComponent<T>(this SceneObject go) where T : Component, new() => go.GetOrAddComponent<T>();

    public static AvatarController GetAvatarController(this SceneObject go) => go.Need<AvatarController>();

    public static AvatarController? FindAvatarController(this SceneObject go) => go.GetComponent<AvatarController>();

    public static AnimationController GetAnimationController(this SceneObject go) => go.Need<AnimationController>();

    public static AnimationController? FindAnimationController(this SceneObject go) =>
        go.GetComponent<AnimationController>();

    public static GuideController GetGuideController(this SceneObject go) => go.Need<GuideController>();

    public static GuideController? FindGuideController(this SceneObject go) => go.GetComponent<GuideController>();

    public static PropController GetPropController(this SceneObject go) => go.Need<PropController>();

    public static PropController? FindPropController(this SceneObject go) => go.GetComponent<PropController>();

    public static ZubCityController GetZubCityController(this SceneObject go) => go.Need<ZubCityController>();

    public static ZubCityController? FindZubCityController(this SceneObject go) => go.GetComponent<ZubCityController>();

    public static MainlineController GetMainlineController(this SceneObject go) => go.Need<MainlineController>();

    public static MainlineController? FindMainlineController(this SceneObject go) =>
        go.GetComponent<MainlineController>();

    public static ActiveSkillController GetActiveSkillController(this SceneObject go) =>
        go.Need<ActiveSkillController>();

    public static ActiveSkillController? FindActiveSkillController(this SceneObject go) =>
        go.GetComponent<ActiveSkillController>();

    public static MainActorController GetMainActorController(this SceneObject go) => go.Need<MainActorController>();

    public static MainActorController? FindMainActorController(this SceneObject go) =>
        go.GetComponent<MainActorController>();

    public static EventController GetEventController(this SceneObject go) => go.Need<EventController>();

    public static EventController? FindEventController(this SceneObject go) => go.GetComponent<EventController>();

    public static BehaviorController GetBehaviorController(this SceneObject go) => go.Need<BehaviorController>();

    public static BehaviorController? FindBehaviorController(this SceneObject go) =>
        go.GetComponent<BehaviorController>();

    public static MoveController GetMoveController(this SceneObject go) => go.Need<MoveController>();

    public static CombatController GetCombatController(this SceneObject go) => go.Need<CombatController>();

    public static CombatController? FindCombatController(this SceneObject go) => go.GetComponent<CombatController>();

    public static HeroController GetHeroController(this SceneObject go) => go.Need<HeroController>();

    public static HeroController? FindHeroController(this SceneObject go) => go.GetComponent<HeroController>();

    public static ZubItemController GetZubItemController(this SceneObject go) => go.Need<ZubItemController>();

    public static ZubItemController? FindZubItemController(this SceneObject go) => go.GetComponent<ZubItemController>();

    public static ItemController GetItemController(this SceneObject go) => go.Need<ItemController>();

    public static EffectController GetEffectController(this SceneObject go) => go.Need<EffectController>();

    public static EffectController? FindEffectController(this SceneObject go) => go.GetComponent<EffectController>();

    public static FormationController GetFormationController(this SceneObject go) => go.Need<FormationController>();

    public static ArenaController GetArenaController(this SceneObject go) => go.Need<ArenaController>();

    public static SkillController GetSkillController(this SceneObject go) => go.Need<SkillController>();

    public static PlayerLocalStorageController GetPlayerLocalStorageController(this SceneObject go) =>
        go.Need<PlayerLocalStorageController>();

    public static SyncController GetSyncController(this SceneObject go) => go.Need<SyncController>();

    public static ChatController GetChatController(this SceneObject go) => go.Need<ChatController>();

    public static ChatController? FindChatController(this SceneObject go) => go.GetComponent<ChatController>();

    public static TaskController GetTaskController(this SceneObject go) => go.Need<TaskController>();

    public static TaskController? FindTaskController(this SceneObject go) => go.GetComponent<TaskController>();

    public static FeatureController GetFeatureController(this SceneObject go) => go.Need<FeatureController>();

    public static FeatureController? FindFeatureController(this SceneObject go) => go.GetComponent<FeatureController>();

    public static PayController GetPayController(this SceneObject go) => go.Need<PayController>();

    public static TitleController GetTitleController(this SceneObject go) => go.Need<TitleController>();

    public static RankController GetRankController(this SceneObject go) => go.Need<RankController>();

    public static ZubBuffController GetZubBuffController(this SceneObject go) => go.Need<ZubBuffController>();

    public static ZubBuffController? FindZubBuffController(this SceneObject go) => go.GetComponent<ZubBuffController>();

    public static ZubUnionController GetUnionController(this SceneObject go) => go.Need<ZubUnionController>();

    public static ZubMountController GetZubMountController(this SceneObject go) => go.Need<ZubMountController>();

    public static HitBackController GetHitBackController(this SceneObject go) => go.Need<HitBackController>();

    public static HitFlyController GetHitFlyController(this SceneObject go) => go.Need<HitFlyController>();

    public static JumpAndAttackController GetJumpAndAttackController(this SceneObject go) =>
        go.Need<JumpAndAttackController>();

    public static FrozenController GetFrozenController(this SceneObject go) => go.Need<FrozenController>();

    public static BounceController GetBounceController(this SceneObject go) => go.Need<BounceController>();

    public static ChargeController GetChargeController(this SceneObject go) => go.Need<ChargeController>();

    public static CircleController GetCircleMoveController(this SceneObject go) => go.Need<CircleController>();

    public static LineController GetLineMoveController(this SceneObject go) => go.Need<LineController>();

    public static HiddenController GetHiddenController(this SceneObject go) => go.Need<HiddenController>();

    public static ActivityController GetActivityController(this SceneObject go) => go.Need<ActivityController>();

    public static ActivityController? FindActivityController(this SceneObject go) =>
        go.GetComponent<ActivityController>();

    public static ZubActivityController GetZubActivityController(this SceneObject go) =>
        go.Need<ZubActivityController>();

    public static ZubActivityController? FindZubActivityController(this SceneObject go) =>
        go.GetComponent<ZubActivityController>();

    public static ZubPropController GetZubPropController(this SceneObject go) => go.Need<ZubPropController>();

    public static ZubPropController? FindZubPropController(this SceneObject go) => go.GetComponent<ZubPropController>();

    public static AccountController GetAccountController(this SceneObject go) => go.Need<AccountController>();

    public static AccountController? FindAccountController(this SceneObject go) => go.GetComponent<AccountController>();

    public static MagicDoorController GetMagicDoorController(this SceneObject go) => go.Need<MagicDoorController>();

    public static MagicDoorController? FindMagicDoorController(this SceneObject go) =>
        go.GetComponent<MagicDoorController>();

    public static WorldController GetWorldController(this SceneObject go) => go.Need<WorldController>();

    public static WorldController? FindWorldController(this SceneObject go) => go.GetComponent<WorldController>();

    public static OtherController GetOtherController(this SceneObject go) => go.Need<OtherController>();

    public static OtherController? FindOtherController(this SceneObject go) => go.GetComponent<OtherController>();

    public static HallowController GetHallowrController(this SceneObject go) => go.Need<HallowController>();

    public static HallowController? FindHallowrController(this SceneObject go) => go.GetComponent<HallowController>();

    public static AutoCollectController GetAutoCollectController(this SceneObject go) =>
        go.Need<AutoCollectController>();

    public static LordTitleController GetLordTitleController(this SceneObject go) => go.Need<LordTitleController>();

    public static CrossWarController GetCrossWarController(this SceneObject go) => go.Need<CrossWarController>();

    public static CTOMapDataController GetCTOMapDataController(this SceneObject go) => go.Need<CTOMapDataController>();

    public static CTOController GetCTOController(this SceneObject go) => go.Need<CTOController>();
}
