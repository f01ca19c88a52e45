namespace Movra.Game;

/// <summary>A fence or a tower: it is mended while a helper stands by, with the hero's wood if he has any.</summary>
public abstract class WoodenDefence : XSmartBehaviour
{
    private static readonly int s_walkers = Layers.Mask("XObject");

    private readonly List<Collider> m_near = [];

    protected CombatController combatCtrl => Object.GetCombatController();

    /// <summary>How near a helper has to be.</summary>
    protected abstract float Reach { get; }

    protected abstract bool IsHelper(SceneObject unit);

    protected override void OnStart() => StartSmartUpdate();

    protected override void SmartUpdate()
    {
        if (Object.IsDead() || combatCtrl.GetHP() >= combatCtrl.GetMaxHP())
            return;
        PhysicsWorld.Current.OverlapSphere(Transform.Position, Reach, m_near, s_walkers);
        if (!m_near.Exists(collider => IsHelper(collider.Object)))
            return;
        combatCtrl.HealHP(Object.GetPropController().GetInt("wood_to_hp"));
        ResPileController.Spend(ResPileController.RES_WOOD_NAME, Object.FindDeep("collectWoodPos") ?? Object, null);
    }
}
