namespace Movra.Game;

/// <summary>
/// Runs a unit's body: it waits, closes in, is thrown about, dies. Its blows have a machine of their own.
/// </summary>
public sealed class BehaviorController : UnitStateMachine<XBehaviorState>
{
    /// <summary>Goes for heroes first, and breaks fences that stand in its way.</summary>
    public const string Raider = "3001";

    /// <summary>Sees only what walks.</summary>
    private const string Sentry = "5001";

    private const int Fighters = SearchManager.Heroes | SearchManager.Monsters | SearchManager.Towers;

    private static readonly int s_walkers = Layers.Mask("XObject");

    private SceneObject? m_refTarget;
    private float m_alertRadius;

    public bool skill_dist_ready { get; set; }

    /// <summary>
    /// The nearest enemy, searched anew at each read. With none in sight it is the last one, who may be dead.
    /// </summary>
    public SceneObject? refTarget
    {
        get
        {
            RefreshEnemy(true);
            return m_refTarget;
        }
    }

    /// <summary>Whom it fights: <see cref="refTarget"/>, or the fence that keeps a raider from him.</summary>
    public SceneObject? Opponent
    {
        get
        {
            var target = refTarget;
            return behaviorID != Raider || (target.IsAlive() && Object.Reaches(target)) ? target
                : FindNearest(1, SearchManager.Fences, SearchManager.instance.xobjectLayerMask,
                    XSecondBehaviorState.Cone) ?? target;
        }
    }

    /// <summary>Whether its state lets it begin a skill.</summary>
    public bool CanCast => fsm.current?.Casts == XBehaviorState.CastPolicy.Allowed;

    /// <summary>Whether its state ends a skill that is under way.</summary>
    public bool InterruptsCast => fsm.current?.Casts == XBehaviorState.CastPolicy.Interrupted;

    /// <summary>The layers of what it attacks: heroes also fell trees.</summary>
    public int EnemyLayers =>
        SearchManager.instance.xobjectLayerMask | (m_type == "hero" ? SearchManager.instance.treeLayerMask : 0);

    public override void SetBehaviorID(string behaviorid)
    {
        base.SetBehaviorID(behaviorid);
        m_alertRadius = behaviorCfg.GetFloat("alert_radius");
    }

    public XCompatibleState? GetCompatibleState(string name) => fsm.GetState(name) as XCompatibleState;

    public void __goDeath() => OnDeath(null);

    /// <param name="cb">Called when the move ends, however it does; not when another order takes its place.</param>
    public void MoveTo(Vector3 pos, bool pathfinding = false, StdCallbackFunc? cb = null) =>
        GotoState("Move", true, false, JsonTree.Create("target", pos, "pathfinding", pathfinding, "cb", cb));

    public void AutoMoveToPos(Vector3 pos, bool pathfinding = false, StdCallbackFunc? cb = null)
    {
        InputMgr.instance.SetMainHeroState(InputMgr.enMainHeroState.MoveToPos);
        MoveTo(pos, pathfinding, cb);
    }

    public void MoveToTarget(SceneObject go, float distance, float quitSeekDistance = 0, bool pathfinding = false) =>
        GotoState("Move",
            JsonTree.Create(
                "target", go, "distance", distance, "quitSeekDistance", quitSeekDistance, "pathfinding", pathfinding,
                "auto_free", true));

    public void RefreshEnemy(bool isForce)
    {
        if (!autoFindEnemy && !isForce)
            return;
        var units = SearchManager.instance.xobjectLayerMask;
        var found = behaviorID switch
        {
            Raider => FindNearest(behaviorCfg.GetFloat("seek_hero_radius"), SearchManager.Heroes, units)
                ?? FindNearest(m_alertRadius, Fighters, units),
            Sentry => FindNearest(m_alertRadius, 0, s_walkers),
            _ => FindNearest(m_alertRadius, 0, EnemyLayers),
        };
        if (found != null)
            m_refTarget = found;
    }

    /// <summary>The nearest enemies around the unit, or null.</summary>
    /// <param name="kinds">Bits as for the search; 0 for all.</param>
    /// <param name="angle">The cone before its face; 0 for all around.</param>
    public List<SceneObject>? FindEnemies(int count, float radius, int kinds, float angle, int layers) =>
        GlobalManager.instance.currentBattleState is { } battle
            ? SearchManager.instance.FindTarget(Search(battle, count, radius, kinds, angle, layers))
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
            AddOverlay(new XHitBackState("_HitBack", this));
            AddOverlay(new XHitFlyState("_HitFly", this));
            AddOverlay(new XBounceState("_Bounce", this));
            fsm.AddState(new XChargeState("Charge", this));
            fsm.AddState(new XLeanBackAndDizzyState("LeanBackAndDizzy", this));
            fsm.AddState(new XCircleMoveState("CircleMove", this));
            fsm.AddState(new XGoAndBackMoveState("GoAndBackMove", this));
        }

        AddOverlay(new XFrozenState("_Frozen", this));
        AddOverlay(new XDizzyState("_Dizzy", this));
        AddOverlay(new XNightmareState("_Nightmare", this));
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
        ? SearchManager.instance.FindNearest(Search(battle, 1, radius, kinds, angle, layers))
        : null;

    private SearchManager.SearchContext Search(BattleState battle, int count, float radius, int kinds,
        float angle, int layers)
    {
        // It is the model that turns to a target.
        var face = angle > 0 && Object.GetAnimationController().animator is { } model ? model.Transform : Transform;
        return new SearchManager.SearchContext
        {
            pos = Transform.Position,
            forward = face.Forward,
            targetNum = count,
            camp = m_psCtrl.GetString("camp") == battle.aPlayerCamp ? battle.bPlayerCamp : battle.aPlayerCamp,
            radius = radius,
            objType = kinds,
            angle = angle,
            layerMask = layers,
        };
    }

    private void AddOverlay(XCompatibleState overlay)
    {
        fsm.AddState(new XCompositeState(overlay.name[1..], this));
        fsm.AddState(overlay);
    }
}
