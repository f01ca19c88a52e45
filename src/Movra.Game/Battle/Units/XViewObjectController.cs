namespace Movra.Game;

/// <summary>The components of a unit in a replay that only shows recorded actions.</summary>
public class XViewObjectController : XUnitHolder
{
    public BounceController? bounceCtrl { get; private set; }

    public HitFlyController? hitFlyCtrl { get; private set; }

    public JumpAndAttackController? jumpAndAttackCtrl { get; private set; }

    public HitBackController? hitBackCtrl { get; private set; }

    public FrozenController? frozenCtrl { get; private set; }

    public HiddenController? hiddenCtrl { get; private set; }

    public CircleController? circleCtrl { get; private set; }

    public LineController? lineCtrl { get; private set; }

    public MaterialController? meterialCtrl { get; private set; }

    protected override void OnStart()
    {
        base.OnStart();
        bounceCtrl = Get<BounceController>();
        hitFlyCtrl = Get<HitFlyController>();
        jumpAndAttackCtrl = Get<JumpAndAttackController>();
        hitBackCtrl = Get<HitBackController>();
        frozenCtrl = Get<FrozenController>();
        hiddenCtrl = Get<HiddenController>();
        circleCtrl = Get<CircleController>();
        lineCtrl = Get<LineController>();
        meterialCtrl = Get<MaterialController>();
        UpdatedComponents = new BattleComponents(
            animationCtrl, behaviourCtrl, moveCtrl, bounceCtrl, hitFlyCtrl, jumpAndAttackCtrl, hitBackCtrl,
            frozenCtrl, hiddenCtrl, preloadCtrl, chargeCtrl, circleCtrl, lineCtrl, meterialCtrl, avatarCtrl,
            itemboxCtrl, modifierCtrl, battleEventCtrl);
    }
}
