namespace Movra.Game;

/// <summary>The components of scene objects by name: each is null when the object has none of its kind.</summary>
public static class SceneObjectComponentEx
{
    /// <summary>The object's component, added when missing.</summary>
    public static T CheckAddComponent<T>(this SceneObject go) where T : Component, new() => go.GetOrAddComponent<T>();

    public static AvatarController? GetAvatarController(this SceneObject go) => go.GetComponent<AvatarController>();

    public static AnimationController? GetAnimationController(this SceneObject go) => go.GetComponent<AnimationController>();

    public static GuideController? GetGuideController(this SceneObject go) => go.GetComponent<GuideController>();

    public static PropController? GetPropController(this SceneObject go) => go.GetComponent<PropController>();

    public static ZubCityController? GetZubCityController(this SceneObject go) => go.GetComponent<ZubCityController>();

    public static MainlineController? GetMainlineController(this SceneObject go) => go.GetComponent<MainlineController>();

    public static ActiveSkillController? GetActiveSkillController(this SceneObject go) => go.GetComponent<ActiveSkillController>();

    public static MainActorController? GetMainActorController(this SceneObject go) => go.GetComponent<MainActorController>();

    public static EventController? GetEventController(this SceneObject go) => go.GetComponent<EventController>();

    public static BehaviorController? GetBehaviorController(this SceneObject go) => go.GetComponent<BehaviorController>();

    public static MoveController? GetMoveController(this SceneObject go) => go.GetComponent<MoveController>();

    public static CombatController? GetCombatController(this SceneObject go) => go.GetComponent<CombatController>();

    public static HeroController? GetHeroController(this SceneObject go) => go.GetComponent<HeroController>();

    public static ZubItemController? GetZubItemController(this SceneObject go) => go.GetComponent<ZubItemController>();

    public static ItemController? GetItemController(this SceneObject go) => go.GetComponent<ItemController>();

    public static EffectController? GetEffectController(this SceneObject go) => go.GetComponent<EffectController>();

    public static FormationController? GetFormationController(this SceneObject go) => go.GetComponent<FormationController>();

    public static ArenaController? GetArenaController(this SceneObject go) => go.GetComponent<ArenaController>();

    public static SkillController? GetSkillController(this SceneObject go) => go.GetComponent<SkillController>();

    public static PlayerLocalStorageController? GetPlayerLocalStorageController(this SceneObject go) =>
        go.GetComponent<PlayerLocalStorageController>();

    public static SyncController? GetSyncController(this SceneObject go) => go.GetComponent<SyncController>();

    public static ChatController? GetChatController(this SceneObject go) => go.GetComponent<ChatController>();

    public static TaskController? GetTaskController(this SceneObject go) => go.GetComponent<TaskController>();

    public static FeatureController? GetFeatureController(this SceneObject go) => go.GetComponent<FeatureController>();

    public static PayController? GetPayController(this SceneObject go) => go.GetComponent<PayController>();

    public static TitleController? GetTitleController(this SceneObject go) => go.GetComponent<TitleController>();

    public static RankController? GetRankController(this SceneObject go) => go.GetComponent<RankController>();

    public static ZubBuffController? GetZubBuffController(this SceneObject go) => go.GetComponent<ZubBuffController>();

    public static ZubUnionController? GetUnionController(this SceneObject go) => go.GetComponent<ZubUnionController>();

    public static ZubMountController? GetZubMountController(this SceneObject go) => go.GetComponent<ZubMountController>();

    public static HitBackController? GetHitBackController(this SceneObject go) => go.GetComponent<HitBackController>();

    public static HitFlyController? GetHitFlyController(this SceneObject go) => go.GetComponent<HitFlyController>();

    public static JumpAndAttackController? GetJumpAndAttackController(this SceneObject go) => go.GetComponent<JumpAndAttackController>();

    public static FrozenController? GetFrozenController(this SceneObject go) => go.GetComponent<FrozenController>();

    public static BounceController? GetBounceController(this SceneObject go) => go.GetComponent<BounceController>();

    public static ChargeController? GetChargeController(this SceneObject go) => go.GetComponent<ChargeController>();

    public static CircleController? GetCircleMoveController(this SceneObject go) => go.GetComponent<CircleController>();

    public static LineController? GetLineMoveController(this SceneObject go) => go.GetComponent<LineController>();

    public static HiddenController? GetHiddenController(this SceneObject go) => go.GetComponent<HiddenController>();

    public static ActivityController? GetActivityController(this SceneObject go) => go.GetComponent<ActivityController>();

    public static ZubActivityController? GetZubActivityController(this SceneObject go) => go.GetComponent<ZubActivityController>();

    public static ZubPropController? GetZubPropController(this SceneObject go) => go.GetComponent<ZubPropController>();

    public static AccountController? GetAccountController(this SceneObject go) => go.GetComponent<AccountController>();

    public static MagicDoorController? GetMagicDoorController(this SceneObject go) => go.GetComponent<MagicDoorController>();

    public static WorldController? GetWorldController(this SceneObject go) => go.GetComponent<WorldController>();

    public static OtherController? GetOtherController(this SceneObject go) => go.GetComponent<OtherController>();

    public static HallowController? GetHallowrController(this SceneObject go) => go.GetComponent<HallowController>();

    public static AutoCollectController? GetAutoCollectController(this SceneObject go) => go.GetComponent<AutoCollectController>();

    public static LordTitleController? GetLordTitleController(this SceneObject go) => go.GetComponent<LordTitleController>();

    public static CrossWarController? GetCrossWarController(this SceneObject go) => go.GetComponent<CrossWarController>();

    public static CTOMapDataController? GetCTOMapDataController(this SceneObject go) => go.GetComponent<CTOMapDataController>();

    public static CTOController? GetCTOController(this SceneObject go) => go.GetComponent<CTOController>();
}
