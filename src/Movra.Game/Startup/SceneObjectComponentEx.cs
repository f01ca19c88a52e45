/*
 * Gives typed shortcuts to the components of a scene object, so that callers needn't write the
 * generic lookup themselves. Each method forwards to a single call on the object:
 * CheckAddComponent to GetOrAddComponent, the "Get" methods to Need and the "Find" methods to
 * GetComponent. Nothing is cached here, so a component added later is seen by the next call. Some
 * types have only a "Get" method; code that must cope with their absence can call GetComponent
 * directly.
 */
namespace Movra.Game;

/// <summary>
/// Extension methods that return the components of scene objects. "Get" requires the component to exist; "Find" returns
/// null if it doesn't.
/// </summary>
public static class SceneObjectComponentEx
{
    /// <summary>Returns the object's component. Adds the component if it is missing.</summary>
    public static T CheckAddComponent<T>(this SceneObject obj) where T : Component, new() => obj.GetOrAddComponent<T>();

    /// <summary>
    /// Fits live and replay units alike, because InitXObject and InitXViewObject both lead to an
    /// AvatarController being added.
    /// </summary>
    public static AvatarController GetAvatarController(this SceneObject obj) => obj.Need<AvatarController>();

    /// <summary>
    /// The nullable return type lets the compiler warn a caller that uses the result without a null
    /// check, here and in the other "Find" methods.
    /// </summary>
    public static AvatarController? FindAvatarController(this SceneObject obj) => obj.GetComponent<AvatarController>();

    /// <summary>
    /// Added on both unit paths of ObjectBuilder, before any battle component is started there.
    /// </summary>
    public static AnimationController GetAnimationController(this SceneObject obj) => obj.Need<AnimationController>();

    public static AnimationController? FindAnimationController(this SceneObject obj) =>
        obj.GetComponent<AnimationController>();

    /// <summary>
    /// The unit setup in ObjectBuilder doesn't add a GuideController itself, so don't assume one on
    /// a freshly built unit.
    /// </summary>
    public static GuideController GetGuideController(this SceneObject obj) => obj.Need<GuideController>();

    public static GuideController? FindGuideController(this SceneObject obj) => obj.GetComponent<GuideController>();

    /// <summary>
    /// On units, AddStore adds and fills this store before the other controllers are added, so
    /// their Start methods can already read the properties through it.
    /// </summary>
    public static PropController GetPropController(this SceneObject obj) => obj.Need<PropController>();

    public static PropController? FindPropController(this SceneObject obj) => obj.GetComponent<PropController>();

    public static ZubCityController GetZubCityController(this SceneObject obj) => obj.Need<ZubCityController>();

    public static ZubCityController? FindZubCityController(this SceneObject obj) =>
        obj.GetComponent<ZubCityController>();

    public static MainlineController GetMainlineController(this SceneObject obj) => obj.Need<MainlineController>();

    public static MainlineController? FindMainlineController(this SceneObject obj) =>
        obj.GetComponent<MainlineController>();

    /// <summary>
    /// AddUnitComponents adds this one for live units, but InitXViewObject doesn't add it for
    /// replay units.
    /// </summary>
    public static ActiveSkillController GetActiveSkillController(this SceneObject obj) =>
        obj.Need<ActiveSkillController>();

    /// <summary>
    /// The better choice for code that handles live and replay units, since the replay setup
    /// doesn't add the component itself.
    /// </summary>
    public static ActiveSkillController? FindActiveSkillController(this SceneObject obj) =>
        obj.GetComponent<ActiveSkillController>();

    public static MainActorController GetMainActorController(this SceneObject obj) => obj.Need<MainActorController>();

    public static MainActorController? FindMainActorController(this SceneObject obj) =>
        obj.GetComponent<MainActorController>();

    /// <summary>
    /// AddStore adds the EventController ahead of the PropController, so it is already there when
    /// the store starts.
    /// </summary>
    public static EventController GetEventController(this SceneObject obj) => obj.Need<EventController>();

    public static EventController? FindEventController(this SceneObject obj) => obj.GetComponent<EventController>();

    /// <summary>
    /// Both unit paths add it, unlike the SkillBehaviorController, which only the live path adds.
    /// </summary>
    public static BehaviorController GetBehaviorController(this SceneObject obj) => obj.Need<BehaviorController>();

    public static BehaviorController? FindBehaviorController(this SceneObject obj) =>
        obj.GetComponent<BehaviorController>();

    /// <summary>
    /// Has no "Find" counterpart. Both unit paths add a MoveController, so units built there meet
    /// the requirement.
    /// </summary>
    public static MoveController GetMoveController(this SceneObject obj) => obj.Need<MoveController>();

    /// <summary>
    /// Only the live path adds it directly. An "artifact" unit gets an ArtifactCombatController in
    /// addition to this component, not instead of it.
    /// </summary>
    public static CombatController GetCombatController(this SceneObject obj) => obj.Need<CombatController>();

    /// <summary>
    /// Lets code shared with the replay test for null instead of requiring a component that
    /// InitXViewObject doesn't add.
    /// </summary>
    public static CombatController? FindCombatController(this SceneObject obj) => obj.GetComponent<CombatController>();

    /// <summary>
    /// Being of type "hero" isn't enough: AddUnitComponents gives such a unit the rage, collecting
    /// and resource pile controllers, but no HeroController.
    /// </summary>
    public static HeroController GetHeroController(this SceneObject obj) => obj.Need<HeroController>();

    public static HeroController? FindHeroController(this SceneObject obj) => obj.GetComponent<HeroController>();

    /// <summary>
    /// Looks up a different type from GetItemController, so the two can't be swapped without
    /// changing what the caller receives.
    /// </summary>
    public static ZubItemController GetZubItemController(this SceneObject obj) => obj.Need<ZubItemController>();

    public static ZubItemController? FindZubItemController(this SceneObject obj) =>
        obj.GetComponent<ZubItemController>();

    public static ItemController GetItemController(this SceneObject obj) => obj.Need<ItemController>();

    /// <summary>
    /// Added for live units by AddUnitComponents. The replay setup doesn't add it, so shared code
    /// should prefer FindEffectController.
    /// </summary>
    public static EffectController GetEffectController(this SceneObject obj) => obj.Need<EffectController>();

    public static EffectController? FindEffectController(this SceneObject obj) => obj.GetComponent<EffectController>();

    /// <summary>
    /// From here to GetSyncController there are only "Get" methods, so each caller takes on the
    /// duty that the component exists.
    /// </summary>
    public static FormationController GetFormationController(this SceneObject obj) => obj.Need<FormationController>();

    public static ArenaController GetArenaController(this SceneObject obj) => obj.Need<ArenaController>();

    /// <summary>
    /// Asks for SkillController, which is a separate type from the ActiveSkillController that live
    /// units receive.
    /// </summary>
    public static SkillController GetSkillController(this SceneObject obj) => obj.Need<SkillController>();

    public static PlayerLocalStorageController GetPlayerLocalStorageController(this SceneObject obj) =>
        obj.Need<PlayerLocalStorageController>();

    public static SyncController GetSyncController(this SceneObject obj) => obj.Need<SyncController>();

    public static ChatController GetChatController(this SceneObject obj) => obj.Need<ChatController>();

    public static ChatController? FindChatController(this SceneObject obj) => obj.GetComponent<ChatController>();

    public static TaskController GetTaskController(this SceneObject obj) => obj.Need<TaskController>();

    public static TaskController? FindTaskController(this SceneObject obj) => obj.GetComponent<TaskController>();

    public static FeatureController GetFeatureController(this SceneObject obj) => obj.Need<FeatureController>();

    public static FeatureController? FindFeatureController(this SceneObject obj) =>
        obj.GetComponent<FeatureController>();

    /// <summary>
    /// This method and the next two, for titles and ranks, have no variant that returns null.
    /// </summary>
    public static PayController GetPayController(this SceneObject obj) => obj.Need<PayController>();

    public static TitleController GetTitleController(this SceneObject obj) => obj.Need<TitleController>();

    public static RankController GetRankController(this SceneObject obj) => obj.Need<RankController>();

    /// <summary>
    /// PlayerScreen.Buffs calls this on each access, so the player object must have the component
    /// before a screen reads its buffs.
    /// </summary>
    public static ZubBuffController GetZubBuffController(this SceneObject obj) => obj.Need<ZubBuffController>();

    public static ZubBuffController? FindZubBuffController(this SceneObject obj) =>
        obj.GetComponent<ZubBuffController>();

    /// <summary>
    /// The method name leaves out the "Zub" of the type it returns. Search for both names when
    /// changing the component.
    /// </summary>
    public static ZubUnionController GetUnionController(this SceneObject obj) => obj.Need<ZubUnionController>();

    public static ZubMountController GetZubMountController(this SceneObject obj) => obj.Need<ZubMountController>();

    /// <summary>
    /// InitXViewObject adds this component and the next four, up to BounceController, to replay
    /// units. AddUnitComponents adds none of these five.
    /// </summary>
    public static HitBackController GetHitBackController(this SceneObject obj) => obj.Need<HitBackController>();

    public static HitFlyController GetHitFlyController(this SceneObject obj) => obj.Need<HitFlyController>();

    public static JumpAndAttackController GetJumpAndAttackController(this SceneObject obj) =>
        obj.Need<JumpAndAttackController>();

    public static FrozenController GetFrozenController(this SceneObject obj) => obj.Need<FrozenController>();

    public static BounceController GetBounceController(this SceneObject obj) => obj.Need<BounceController>();

    /// <summary>
    /// Unlike its neighbours, the ChargeController is added on both unit paths.
    /// </summary>
    public static ChargeController GetChargeController(this SceneObject obj) => obj.Need<ChargeController>();

    /// <summary>
    /// The name says "CircleMove", but the lookup is for CircleController, which InitXViewObject
    /// adds.
    /// </summary>
    public static CircleController GetCircleMoveController(this SceneObject obj) => obj.Need<CircleController>();

    /// <summary>
    /// Follows the same naming as GetCircleMoveController: "LineMove" in the method, LineController
    /// as the type.
    /// </summary>
    public static LineController GetLineMoveController(this SceneObject obj) => obj.Need<LineController>();

    /// <summary>
    /// InitXViewObject adds it to replay units; AddUnitComponents doesn't add it to live ones.
    /// </summary>
    public static HiddenController GetHiddenController(this SceneObject obj) => obj.Need<HiddenController>();

    public static ActivityController GetActivityController(this SceneObject obj) => obj.Need<ActivityController>();

    public static ActivityController? FindActivityController(this SceneObject obj) =>
        obj.GetComponent<ActivityController>();

    /// <summary>
    /// Requires its own component: finding an ActivityController on the object says nothing about
    /// this one.
    /// </summary>
    public static ZubActivityController GetZubActivityController(this SceneObject obj) =>
        obj.Need<ZubActivityController>();

    public static ZubActivityController? FindZubActivityController(this SceneObject obj) =>
        obj.GetComponent<ZubActivityController>();

    /// <summary>
    /// Not the store that AddStore fills; that one is a PropController and comes from
    /// GetPropController.
    /// </summary>
    public static ZubPropController GetZubPropController(this SceneObject obj) => obj.Need<ZubPropController>();

    public static ZubPropController? FindZubPropController(this SceneObject obj) =>
        obj.GetComponent<ZubPropController>();

    public static AccountController GetAccountController(this SceneObject obj) => obj.Need<AccountController>();

    public static AccountController? FindAccountController(this SceneObject obj) =>
        obj.GetComponent<AccountController>();

    public static MagicDoorController GetMagicDoorController(this SceneObject obj) => obj.Need<MagicDoorController>();

    public static MagicDoorController? FindMagicDoorController(this SceneObject obj) =>
        obj.GetComponent<MagicDoorController>();

    public static WorldController GetWorldController(this SceneObject obj) => obj.Need<WorldController>();

    public static WorldController? FindWorldController(this SceneObject obj) => obj.GetComponent<WorldController>();

    public static OtherController GetOtherController(this SceneObject obj) => obj.Need<OtherController>();

    public static OtherController? FindOtherController(this SceneObject obj) => obj.GetComponent<OtherController>();

    /// <summary>
    /// The name differs from the type HallowController by an "r", as in FindHallowrController, so a
    /// search for the type's name alone misses the callers.
    /// </summary>
    public static HallowController GetHallowrController(this SceneObject obj) => obj.Need<HallowController>();

    public static HallowController? FindHallowrController(this SceneObject obj) => obj.GetComponent<HallowController>();

    public static AutoCollectController GetAutoCollectController(this SceneObject obj) =>
        obj.Need<AutoCollectController>();

    /// <summary>
    /// Separate from GetTitleController, which requires a TitleController.
    /// </summary>
    public static LordTitleController GetLordTitleController(this SceneObject obj) => obj.Need<LordTitleController>();

    public static CrossWarController GetCrossWarController(this SceneObject obj) => obj.Need<CrossWarController>();

    /// <summary>
    /// Requires the map data component alone. Callers that also use CTOController have to look that
    /// up separately.
    /// </summary>
    public static CTOMapDataController GetCTOMapDataController(this SceneObject obj) =>
        obj.Need<CTOMapDataController>();

    /// <summary>
    /// Has no "Find" variant, so call it only on an object that already has the component.
    /// </summary>
    public static CTOController GetCTOController(this SceneObject obj) => obj.Need<CTOController>();
}
