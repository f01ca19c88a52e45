namespace Movra.Game;

/// <summary>Controls the city's hero. The player steers him with the joystick, or he works by himself.</summary>
public class InputMgr : XSmartMonoSingleton<InputMgr>
{
    private const float BodyRadius = 0.25f;

    private static readonly int s_obstacleLayers = Layers.GetMask("Solid", "Tower");

    private BehaviorController? m_behaviorCtrl;

    public enum enMainHeroState
    {
        ManualMove = 0,
        AutoCutTree = 1,
        MoveToPos = 2,
    }

    public enMainHeroState mainHeroState { get; private set; }

    /// <summary>The city's hero, even if the object has been destroyed.</summary>
    [NotInTemplate]
    public SceneObject? m_mainHero { get; set; }

    /// <summary>The city's hero, or null if there is none or the object has been destroyed.</summary>
    public SceneObject? mainHero => m_mainHero != null ? m_mainHero : null;

    /// <summary>The joystick that steers the hero.</summary>
    [NotInTemplate]
    public XJoystick? m_joytick { get; set; }

    public void SetJoystick(XJoystick? xJoystick) => m_joytick = xJoystick;

    public void SetMainHero(SceneObject hero)
    {
        (m_mainHero, m_behaviorCtrl) = (hero, hero.FindBehaviorController());
        GlobalManager.instance.eventService.FireEvent("CreateHeroOver", JsonTree.Empty);
    }

    public void SetMainHeroState(enMainHeroState state)
    {
        mainHeroState = state;
        if (state != enMainHeroState.MoveToPos)
        {
            PlayerPrefsManager.SetInt("AutoCutTree", (int)state);
            if (m_behaviorCtrl != null)
                SetAutoMode(m_behaviorCtrl, state == enMainHeroState.AutoCutTree);
        }
        GlobalManager.instance.eventService.FireEvent("hero_state_change", JsonTree.Empty);
    }

    /// <summary>
    /// Switches between steering and automatic tree cutting, unless the hero is on his way to a point.
    /// </summary>
    public void SwitchMainHeroState()
    {
        if (mainHeroState == enMainHeroState.MoveToPos)
            return;
        var isAuto = mainHeroState == enMainHeroState.ManualMove;
        SetMainHeroState(isAuto ? enMainHeroState.AutoCutTree : enMainHeroState.ManualMove);
        GlobalManager.instance.eventService.FireEvent("autoCutTree", JsonTree.Create("isAuto", isAuto));
    }

    protected override void OnRenderFrameUpdate()
    {
        if (m_mainHero == null || m_behaviorCtrl == null || m_joytick == null)
            return;
        if (mainHeroState == enMainHeroState.ManualMove && UIMain.inCity)
            Steer(m_behaviorCtrl, m_joytick.IsRunning ? m_joytick.dir : Vector3.Zero);
        if (InputState.Current.WasPressed(Key.A) && GlobalManager.instance.globalProperties.GetBool("camera_keys")
            && GlobalManager.instance.FindObject("city_look_at") is { } destination)
            m_behaviorCtrl.AutoMoveToPos(destination.GetPosition(), true,
                () => SetMainHeroState(enMainHeroState.ManualMove));
    }

    private static void SetAutoMode(BehaviorController heroBehavior, bool isAuto)
    {
        heroBehavior.SetDefaultState(isAuto ? "Alert" : "Idle");
        if (isAuto && heroBehavior.currentStateName == "Idle")
            heroBehavior.Alert();
        else if (!isAuto && heroBehavior.currentStateName is "Alert" or "AlertWait")
            heroBehavior.Idle();
    }

    private static void Steer(BehaviorController heroBehavior, Vector3 direction)
    {
        // Bring the camera back to the hero: a task may have moved it away.
        if (direction != Vector3.Zero
            && GlobalManager.cameraController is { CanExcuteNextAction: true,
                cityCamera.Followed: null } cameraController)
            cameraController.UpdateDefaultCityState(false);
        if (direction != Vector3.Zero)
            // If a wall or the shore blocks the way, try to walk along it instead. The angles are close together, so that
            // the hero zigzags less.
            foreach (var degrees in (ReadOnlySpan<float>)[0, 15, -15, 30, -30, 45, -45, 60, -60])
            {
                var movement = Vector3.Transform(
                    Vector3.Normalize(direction),
                    Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * Rotations.RadiansPerDegree));
                if (!CanWalk(heroBehavior.Transform.Position, movement))
                    continue;
                heroBehavior.MoveTo(heroBehavior.Transform.Position + movement);
                return;
            }
        if (heroBehavior.currentStateName == "Move")
            heroBehavior.Idle();
    }

    private static bool CanWalk(Vector3 from, Vector3 movement) =>
        HasGround(from + movement + new Vector3(-movement.Z, 0, movement.X) * BodyRadius)
        && HasGround(from + movement + new Vector3(movement.Z, 0, -movement.X) * BodyRadius)
        && !PhysicsWorld.Current.SphereCast(
            new Ray(from + Vector3.UnitY / 2, movement), BodyRadius, out _, BodyRadius * 2, s_obstacleLayers,
            triggers: false);

    private static bool HasGround(Vector3 point) =>
        GlobalManager.RaycastTerrain(new Ray(point + Vector3.UnitY, -Vector3.UnitY), out _) != null;
}
