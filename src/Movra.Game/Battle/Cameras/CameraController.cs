namespace Movra.Game;

/// <summary>Controls the main camera through its states and passes pointer input to the current one.</summary>
public class CameraController : XSmartBehaviour, IDragReceiver, IScrollReceiver, IPressReceiver, IClickReceiver
{
    private readonly FSM<CameraState> m_fsm = new();

    /// <summary>Whether the camera may change its state.</summary>
    public bool CanExcuteNextAction { get; set; } = true;

    public CameraState? current_state => m_fsm.current;

    /// <summary>
    /// The current view, shared by all states that follow something, so that a new state continues where the previous
    /// one was.
    /// </summary>
    internal CameraFollowState.SharedView view { get; } = new();

    /// <summary>
    /// The camera component that controls the view in city scenes, in place of the state "City". Null in other scenes.
    /// </summary>
    internal CityCamera? cityCamera => Object.GetComponent<CityCamera>() is { Enabled: true } found ? found : null;

    /// <summary>
    /// Whether the level map is using the camera for its preview window. The city's views mustn't take it over
    /// during that time.
    /// </summary>
    private bool IsUsedByLevelMap => current_state is CameraGuaJiState;

    public static JsonTree? Row(string name) => ConfigManager.GetConfig("scene_camera", name);

    /// <summary>Moves the camera to the top of a building in the city.</summary>
    /// <param name="hide_mainui">Whether to make the main screen invisible.</param>
    public static void OnFocusBuildingTop(string build_idu, bool hide_mainui)
    {
        var controller = GlobalManager.cameraController;
        if (GlobalManager.main_actor!.GetZubCityController().cityRoot is { IsDestroyed: false } city)
        {
            if (city.FindDeep("building/" + build_idu) is not { } slot)
            {
                Log.Error("error find building failue, idu is " + build_idu);
                return;
            }
            if (controller.cityCamera != null)
                ZhuChengCityController.MoveToBuildIdu(build_idu, null, true);
            else
                controller.FollowSceneObject(slot.Find("pos_focus_building_top"), "focus_building", null, false, true);
        }
        if (hide_mainui)
            ScreenshotsManager.HideMainUI();
    }

    /// <summary>Enters a state and pauses the current one so that it can be resumed.</summary>
    public void GotoState(string name, JsonTree? cfg = null) => GotoState(name, false, true, cfg);

    public void GotoState(string name, bool restartSame, bool pauseCurrent, JsonTree? cfg)
    {
        if (!CanExcuteNextAction)
            return;
        // Keeps only the newest entry of each paused state. Only a shake resumes the previous state, so older entries
        // would pile up.
        if (pauseCurrent && !m_fsm.IsCurrentState(name))
            m_fsm.RemovePaused(m_fsm.current);
        m_fsm.GotoState(name, restartSame, pauseCurrent, cfg);
    }

    public void ResumeLastState() => m_fsm.ResumeLastState();

    /// <summary>
    /// Switches to the default view of the city: from above, or on the hero while the player steers him.
    /// </summary>
    public void UpdateDefaultCityState(bool reset)
    {
        if (IsUsedByLevelMap)
            return;
        var input = InputMgr.instance;
        if (input.mainHeroState == InputMgr.enMainHeroState.ManualMove)
            GotoState("FollowHero", reset, false,
                JsonTree.Create("to", Row("follow_hero"), "reset", reset, "target", input.m_mainHero));
        else if (input.mainHeroState == InputMgr.enMainHeroState.AutoCutTree)
            GotoState("City", reset, false, JsonTree.Create(
                "to", Row("zhucheng"), "reset", reset, "target", GlobalManager.instance.FindObject("city_look_at"),
                "canDrag", true));
    }

    /// <param name="cfgKey">The id of a row in "scene_camera".</param>
    /// <param name="cb">Called when the camera has arrived.</param>
    public void FollowSceneObject(SceneObject? target, string cfgKey, XCallbackFunc? cb, bool reset, bool canDrag) =>
        GotoState("City", true, false,
            JsonTree.Create("to", Row(cfgKey), "reset", reset, "target", target, "cb", cb, "canDrag", canDrag));

    /// <summary>
    /// Moves the camera to an object as soon as the camera is free, and allows no other state until it has arrived.
    /// </summary>
    /// <param name="cfgKey">The id of a row in "scene_camera".</param>
    public IEnumerator FlyTo(SceneObject target, string cfgKey)
    {
        while (!CanExcuteNextAction || IsUsedByLevelMap)
            yield return null;
        var hasArrived = false;
        FollowSceneObject(target, cfgKey, _ =>
        {
            hasArrived = CanExcuteNextAction = true;
            (current_state as CameraCityState)?.canDrag = true;
        }, false, false);
        CanExcuteNextAction = hasArrived;
        yield return Wait.Until(() => hasArrived);
    }

    /// <summary>
    /// Called when a screen opens that wants the scene blurred. Does nothing, because that screen covers the scene with
    /// a shade.
    /// </summary>
    public void StartBlur()
    {
    }

    public void StopBlur()
    {
    }

    public bool OnDragStarted() => cityCamera == null && current_state is (CameraFollowState or CameraPiaoDaoState);

    public void OnDragged(Vector2 pixels) => current_state?.OnDrag(pixels);

    public void OnDragEnded()
    {
    }

    public void OnScroll(Vector2 steps) => current_state?.OnScroll(steps.Y);

    public void OnPress(bool pressed) => current_state?.OnPress(pressed);

    public void OnClick() => current_state?.OnClick();

    // Adds the states here and not in OnStart, because a scene's camera may receive its first command as soon as its
    // controller exists.
    protected override void OnCreated()
    {
        m_fsm.AddState(new CameraFollowFormationState("FormationFollow", this));
        m_fsm.AddState(new CameraPiaoDaoState("PiaoDao", this));
        m_fsm.AddState(new CameraCloseupState("Closeup", this));
        m_fsm.AddState(new CameraShakeState("Shake", this));
        m_fsm.AddState(new CameraIdleState("Idle", this));
        m_fsm.AddState(new CameraCityState("City", this));
        m_fsm.AddState(new CameraFollowHeroState("FollowHero", this));
        m_fsm.AddState(new CameraBuildingState("CityBuilding", this));
        m_fsm.AddState(new CameraFollowObjectState("FollowObject", this));
        m_fsm.AddState(new CameraNewbieState("Newbie", this));
        m_fsm.AddState(new CameraGuaJiState("GuaJi", this));
        m_fsm.AddState(new CameraBossShowState("BossShow", this));
        m_fsm.SetDefaultState("City");
        GotoState("Idle");
    }

    protected override void OnStart()
    {
        if (PointerEvents.Current.Fallback == null)
            PointerEvents.Current.Fallback = Object;
    }

    protected override void OnRenderFrameUpdate() => m_fsm.OnRenderFrameUpdate();

    protected override void OnLateRenderFrameUpdate() => m_fsm.OnLateRenderFrameUpdate();

    protected override void OnLogicFrameUpdate() => m_fsm.OnLogicFrameUpdate();

    // Updates the state a second time in each step, because the speed of panning by finger is tuned to that.
    protected override void OnLateLogicFrameUpdate() => m_fsm.OnLogicFrameUpdate();
}
