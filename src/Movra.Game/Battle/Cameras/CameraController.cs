namespace Movra.Game;

/// <summary>Controls the main camera by states and passes pointer input to the current state.</summary>
public class CameraController : XSmartBehaviour, IDragReceiver, IScrollReceiver, IPressReceiver, IClickReceiver
{
    private readonly FSM<CameraState> m_fsm = new();

    /// <summary>Whether the camera may change its state.</summary>
    public bool CanExcuteNextAction { get; set; } = true;

    public CameraState? current_state => m_fsm.current;

    /// <summary>
    /// The camera's current angles, distance and target point. All states that follow an object share them, so that a
    /// new state continues where the previous one stopped.
    /// </summary>
    internal CameraFollowState.SharedView view { get; } = new();

    /// <summary>
    /// The component that moves the camera in city scenes, instead of the state "City". Null in other scenes.
    /// </summary>
    internal CityCamera? cityCamera => Object.GetComponent<CityCamera>() is { Enabled: true } camera ? camera : null;

    /// <summary>
    /// Whether the level map is using the camera for its preview window. The city mustn't move the camera during that
    /// time.
    /// </summary>
    private bool IsUsedByLevelMap => current_state is CameraGuaJiState;

    public static JsonTree? Row(string name) => ConfigManager.GetConfig("scene_camera", name);

    /// <summary>Moves the camera to the top of a building in the city.</summary>
    /// <param name="hide_mainui">Whether to make the main screen invisible.</param>
    public static void OnFocusBuildingTop(string slotId, bool hide_mainui)
    {
        var controller = GlobalManager.cameraController;
        if (GlobalManager.main_actor!.GetZubCityController().cityRoot is { IsDestroyed: false } city)
        {
            if (city.FindDeep("building/" + slotId) is not { } slot)
            {
                Log.Error("error find building failue, idu is " + slotId);
                return;
            }
            if (controller.cityCamera != null)
                ZhuChengCityController.MoveToBuildIdu(slotId, null, true);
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
        // Removes the current state from the stack of paused states before it is added again. Only a shake resumes the
        // previous state, so the stack would keep growing.
        if (pauseCurrent && !m_fsm.IsCurrentState(name))
            m_fsm.RemovePaused(m_fsm.current);
        m_fsm.GotoState(name, restartSame, pauseCurrent, cfg);
    }

    public void ResumeLastState() => m_fsm.ResumeLastState();

    /// <summary>
    /// Switches to the default view of the city: following the hero while the player steers him, or from above while he
    /// cuts trees by himself.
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
    /// Moves the camera to an object as soon as the camera is free. No other state can start until the camera has
    /// arrived.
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
    /// Called when a screen opens that wants the scene behind it blurred. Does nothing, because such screens darken the
    /// scene instead.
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

    // Adds the states here and not in OnStart, because the camera may be asked to change its state before OnStart is
    // called.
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

    // Updates the state a second time in each step, because the speed of dragging the view is tuned for two updates.
    protected override void OnLateLogicFrameUpdate() => m_fsm.OnLogicFrameUpdate();
}
