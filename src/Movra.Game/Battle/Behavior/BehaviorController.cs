namespace Movra.Game;

/// <summary>
/// The state machine for a unit's movement, stuns and death. Its skills have a state machine of their own, the <see
/// cref="SkillBehaviorController"/>.
/// </summary>
public sealed class BehaviorController : UnitStateMachine<XBehaviorState>
{
    /// <summary>
    /// The behavior id of the city's raiders, which prefer heroes as targets and break fences in their way.
    /// </summary>
    public const string RaiderBehaviorId = "3001";

    /// <summary>The behavior id of the city's towers, which only target units on the layer "XObject".</summary>
    private const string Tower = "5001";

    private const int ArmedKinds = SearchManager.Heroes | SearchManager.Monsters | SearchManager.Towers;

    private static readonly int s_unitLayer = Layers.GetMask("XObject");

    private SceneObject? m_refTarget;
    private float m_alertRadius;

    public bool skill_dist_ready { get; set; }

    /// <summary>
    /// The nearest enemy. Each read searches again. If the search finds nobody, this is the previous enemy, which may
    /// be dead.
    /// </summary>
    public SceneObject? refTarget
    {
        get
        {
            RefreshEnemy(true);
            return m_refTarget;
        }
    }

    /// <summary>
    /// The unit to attack: <see cref="refTarget"/>, or the fence in front of a raider that can't reach it.
    /// </summary>
    public SceneObject? Opponent
    {
        get
        {
            var target = refTarget;
            return behaviorID != RaiderBehaviorId || (target.IsAlive() && Object.IsInReach(target)) ? target
                : FindNearest(1, SearchManager.Fences, SearchManager.instance.xobjectLayerMask,
                    XSecondBehaviorState.AttackCone) ?? target;
        }
    }

    /// <summary>Whether the current state allows the unit to start a skill.</summary>
    public bool CanCast => fsm.current?.CastingPolicy == XBehaviorState.CastPolicy.Allowed;

    /// <summary>Whether the current state cancels a skill in progress.</summary>
    public bool InterruptsCast => fsm.current?.CastingPolicy == XBehaviorState.CastPolicy.Interrupted;

    /// <summary>The collision layers that are searched for enemies. Heroes also attack trees.</summary>
    public int EnemyLayers =>
        SearchManager.instance.xobjectLayerMask | (m_type == "hero" ? SearchManager.instance.treeLayerMask : 0);

    public override void SetBehaviorID(string behaviorid)
    {
        base.SetBehaviorID(behaviorid);
        m_alertRadius = behaviorCfg.GetFloat("alert_radius");
    }

    public XCompatibleState? GetCompatibleState(string name) => fsm.GetState(name) as XCompatibleState;

    public void __goDeath() => OnDeath(null);

    /// <param name="cb">Called when the move ends for any reason, except when another move replaces it.</param>
    public void MoveTo(Vector3 pos, bool pathfinding = false, StdCallbackFunc? cb = null) =>
        GotoState("Move", true, false, JsonTree.Create("target", pos, "pathfinding", pathfinding, "cb", cb));

    public void AutoMoveToPos(Vector3 pos, bool pathfinding = false, StdCallbackFunc? cb = null)
    {
        InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.MoveToPos);
        MoveTo(pos, pathfinding, cb);
    }

    public void MoveToTarget(SceneObject target, float distance, float quitSeekDistance = 0,
        bool pathfinding = false) =>
        GotoState("Move",
            JsonTree.Create(
                "target", target, "distance", distance, "quitSeekDistance", quitSeekDistance, "pathfinding",
                pathfinding,
                "auto_free", true));

    public void RefreshEnemy(bool isForce)
    {
        if (!autoFindEnemy && !isForce)
            return;
        var units = SearchManager.instance.xobjectLayerMask;
        var nearest = behaviorID switch
        {
            RaiderBehaviorId => FindNearest(behaviorCfg.GetFloat("seek_hero_radius"), SearchManager.Heroes, units)
                ?? FindNearest(m_alertRadius, ArmedKinds, units),
            Tower => FindNearest(m_alertRadius, 0, s_unitLayer),
            _ => FindNearest(m_alertRadius, 0, EnemyLayers),
        };
        if (nearest != null)
            m_refTarget = nearest;
    }

    /// <summary>Returns the nearest enemies around the unit, or null if there are none.</summary>
    /// <param name="kinds">Flags such as <see cref="SearchManager.Heroes"/>; 0 for all kinds.</param>
    /// <param name="angle">The width in degrees of the cone in front of the unit that is searched; 0 for all
    /// directions.</param>
    public List<SceneObject>? FindEnemies(int count, float radius, int kinds, float angle, int layers) =>
        GlobalManager.instance.currentBattleState is { } battle
            ? SearchManager.instance.FindTarget(CreateSearch(battle, count, radius, kinds, angle, layers))
            : null;

    public void __ShowTheCurrentState() =>
        Log.Info($"{fsm.current?.name ?? "null"} bati {isBati} wudi {isWudi} no move {isNoMove} no miss {noMiss}");

    protected override void AddStates()
    {
        fsm.AddState(new XNotInitState("NotInit", this));
        fsm.AddState(new XIdleState("Idle", this));
        fsm.AddState(new XRandomMoveIdle("RandomMoveIdle", this));
        fsm.AddState(new XAlertState("Alert", this));
        fsm.AddState(new XAlertWaitState("AlertWait", this));
        if (!isNoMove)
        {
            fsm.AddState(new XLeanBackState("LeanBack", this));
            fsm.AddState(new XMoveState("Move", this));
            fsm.AddState(new XRandomMoveState("RandomMove", this));
            AddCompatibleState(new XHitBackState("_HitBack", this));
            AddCompatibleState(new XHitFlyState("_HitFly", this));
            AddCompatibleState(new XBounceState("_Bounce", this));
            fsm.AddState(new XChargeState("Charge", this));
            fsm.AddState(new XLeanBackAndDizzyState("LeanBackAndDizzy", this));
            fsm.AddState(new XCircleMoveState("CircleMove", this));
            fsm.AddState(new XGoAndBackMoveState("GoAndBackMove", this));
        }

        AddCompatibleState(new XFrozenState("_Frozen", this));
        AddCompatibleState(new XDizzyState("_Dizzy", this));
        AddCompatibleState(new XNightmareState("_Nightmare", this));
        fsm.AddState(new XDeathState("Death", this));
        fsm.AddState(new XReliveState("Relive", this));
        fsm.AddState(new XRebornState("Reborn", this));
        fsm.AddState(new XHappyState("Happy", this));
        fsm.AddState(new XSleepState("Sleep", this));
        fsm.AddState(new XCombatOverState("CombatOver", this));
        fsm.AddState(new XHiddenState("Hidden", this));
        fsm.AddState(new XTongXinYiTiState("TongXinYiTi", this));
        fsm.AddState(new XJingShiYiBangState("JingShiYiBang", this));
        fsm.AddState(new XYueLiState("YueLi", this));
        fsm.AddState(new XShunShenZhuaJiState("ShunShenZhuaJi", this));
        fsm.AddState(new XJumpAndAttackState("JumpAndAttack", this));
        fsm.AddState(new XJumpToTargetState("JumpToTarget", this));
        fsm.AddState(new XBlinkGoBackState("BlinkGoBack", this));
        SetDefaultState(m_psCtrl.GetString("id") == "npc" ? "RandomMoveIdle" : m_type == "monster" ? "Alert" : "Idle");
    }

    private SceneObject? FindNearest(float radius, int kinds, int layers, float angle = 0) =>
        GlobalManager.instance.currentBattleState is { } battle
        ? SearchManager.instance.FindNearest(CreateSearch(battle, 1, radius, kinds, angle, layers))
        : null;

    private SearchManager.SearchContext CreateSearch(BattleState battle, int count, float radius, int kinds,
        float angle, int layers)
    {
        // Searches in the direction of the model, because only the model turns to face a target, not the unit itself.
        var facing = angle > 0 && Object.GetAnimationController().animator is { } model ? model.Transform : Transform;
        return new SearchManager.SearchContext
        {
            pos = Transform.Position,
            forward = facing.Forward,
            targetNum = count,
            camp = m_psCtrl.GetString("camp") == battle.aPlayerCamp ? battle.bPlayerCamp : battle.aPlayerCamp,
            radius = radius,
            objType = kinds,
            angle = angle,
            layerMask = layers,
        };
    }

    private void AddCompatibleState(XCompatibleState state)
    {
        fsm.AddState(new XCompositeState(state.name[1..], this));
        fsm.AddState(state);
    }
}
