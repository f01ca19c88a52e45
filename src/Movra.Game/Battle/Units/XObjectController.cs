namespace Movra.Game;

/// <summary>The components of a fighting unit.</summary>
public class XObjectController : XUnitHolder
{
    public CombatController? combatCtrl { get; private set; }

    public SkillBehaviorController? secondBehaviourCtrl { get; private set; }

    public SkillAnimationController? skillAnimationCtrl { get; private set; }

    public ActiveSkillController? activeSkillCtrl { get; private set; }

    public ArtifactCombatController? artifactCtrl { get; private set; }

    public EffectController? effectCtrl { get; private set; }

    public SummonMonsterController? summonMonsterCtrl { get; private set; }

    public RageController? rageController { get; private set; }

    protected override void OnStart()
    {
        base.OnStart();
        combatCtrl = Get<CombatController>();
        secondBehaviourCtrl = Get<SkillBehaviorController>();
        skillAnimationCtrl = Get<SkillAnimationController>();
        activeSkillCtrl = Get<ActiveSkillController>();
        artifactCtrl = Get<ArtifactCombatController>();
        effectCtrl = Get<EffectController>();
        summonMonsterCtrl = Get<SummonMonsterController>();
        rageController = Get<RageController>();
        UpdatedComponents = new BattleComponents(
            animationCtrl, skillAnimationCtrl, avatarCtrl, behaviourCtrl, secondBehaviourCtrl, battleEventCtrl,
            moveCtrl, combatCtrl, activeSkillCtrl, chargeCtrl, effectCtrl, itemboxCtrl, artifactCtrl, summonMonsterCtrl,
            modifierCtrl, rageController);
    }
}
