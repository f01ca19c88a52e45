namespace Movra.Game;

/// <summary>Gives quick access to the components of a unit. Has to be added after all of them.</summary>
public abstract class XUnitHolder : XBattleSmartBehaviour
{
    public AnimationController? animationCtrl { get; private set; }

    public BehaviorController? behaviourCtrl { get; private set; }

    public MoveController? moveCtrl { get; private set; }

    public ChargeController? chargeCtrl { get; private set; }

    public AvatarController? avatarCtrl { get; private set; }

    public ItemBoxController? itemboxCtrl { get; private set; }

    public ModifierController? modifierCtrl { get; private set; }

    public PreloadController? preloadCtrl { get; private set; }

    public EventController? battleEventCtrl { get; private set; }

    protected override void OnStart()
    {
        animationCtrl = Get<AnimationController>();
        behaviourCtrl = Get<BehaviorController>();
        moveCtrl = Get<MoveController>();
        chargeCtrl = Get<ChargeController>();
        avatarCtrl = Get<AvatarController>();
        itemboxCtrl = Get<ItemBoxController>();
        modifierCtrl = Get<ModifierController>();
        preloadCtrl = Get<PreloadController>();
        battleEventCtrl = Get<EventController>();
    }

    protected T? Get<T>() where T : class => Object.GetComponent<T>();
}
