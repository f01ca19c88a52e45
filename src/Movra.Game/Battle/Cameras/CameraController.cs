namespace Movra.Game;

/// <summary>Leads the main camera by one of its states, and hands that state the pointer.</summary>
public class CameraController : XSmartBehaviour, IDragReceiver, IScrollReceiver, IPressReceiver, IClickReceiver
{
    private readonly FSM<CameraState> m_fsm = new();

    /// <summary>While false, no other state can be entered.</summary>
    public bool CanExcuteNextAction { get; set; } = true;

    public CameraState? current_state => m_fsm.current;

    /// <summary>Shared by the states that follow something, so that one goes on where the other was.</summary>
    internal CameraFollowState.SharedView view { get; } = new();

    /// <summary>Leads the view in the scenes that have one, in place of the state "City".</summary>
    internal CityCamera? cityCamera => Object.GetComponent<CityCamera>() is { Enabled: true } found ? found : null;

    /// <summary>The level map has the view for its little window, and gives it back by itself.</summary>
    private bool IsLent => current_state is CameraGuaJiState;

    public static JsonTree? Row(string name) => ConfigManager.GetConfig("scene_camera", name);

    /// <summary>Looks at the top of a building of the city.</summary>
    /// <param name="hide_mainui">Makes the main screen invisible meanwhile.</param>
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

    /// <summary>Switches and keeps the present state, paused.</summary>
    public void GotoState(string name, JsonTree? cfg = null) => GotoState(name, false, true, cfg);

    public void GotoState(string name, bool restartSame, bool pauseCurrent, JsonTree? cfg)
    {
        if (!CanExcuteNextAction)
            return;
        // Only a shake goes back, and only by one: older entries would pile up for ever.
        if (pauseCurrent && !m_fsm.IsCurrentState(name))
            m_fsm.ForgetPaused(m_fsm.current);
        m_fsm.GotoState(name, restartSame, pauseCurrent, cfg);
    }

    public void ResumeLastState() => m_fsm.ResumeLastState();

    /// <summary>The usual view of the city: on the hero while the player steers him, else from above.</summary>
    public void UpdateDefaultCityState(bool reset)
    {
        if (IsLent)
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

    /// <param name="cfgKey">A row of "scene_camera".</param>
    /// <param name="cb">Runs when the camera has arrived.</param>
    public void FollowSceneObject(SceneObject? target, string cfgKey, XCallbackFunc? cb, bool reset, bool canDrag) =>
        GotoState("City", true, false,
            JsonTree.Create("to", Row(cfgKey), "reset", reset, "target", target, "cb", cb, "canDrag", canDrag));

    /// <summary>
    /// Flies to something as soon as the view is free, and lets nothing break the flight off. Ends on arrival.
    /// </summary>
    /// <param name="cfgKey">A row of "scene_camera".</param>
    public IEnumerator FlyTo(SceneObject target, string cfgKey)
    {
        while (!CanExcuteNextAction || IsLent)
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

    /// <summary>A screen that wants the scene blurred opens; its shade does that.</summary>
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

    // Not at its start: a scene's camera gets its controller in the moment in which it is first told something.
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

    // The finger's pan is tuned to running twice.
    protected override void OnLateLogicFrameUpdate() => m_fsm.OnLogicFrameUpdate();
}
