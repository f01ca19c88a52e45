namespace Movra.Game;

/// <summary>
/// A fence or tower that is repaired while a unit that can do so stands nearby. Repairs use up the hero's wood if he
/// has any.
/// </summary>
public abstract class WoodenDefence : XSmartBehaviour
{
    private static readonly int s_unitLayer = Layers.GetMask("XObject");

    private readonly List<Collider> m_nearbyColliders = [];

    protected CombatController combatCtrl => Object.GetCombatController();

    /// <summary>Maximum distance between the fence or tower and the unit that repairs it.</summary>
    protected abstract float RepairRange { get; }

    protected abstract bool CanRepair(SceneObject unit);

    protected override void OnStart() => StartSmartUpdate();

    protected override void SmartUpdate()
    {
        if (Object.IsDead() || combatCtrl.GetHP() >= combatCtrl.GetMaxHP())
            return;
        PhysicsWorld.Current.OverlapSphere(Transform.Position, RepairRange, m_nearbyColliders, s_unitLayer);
        if (!m_nearbyColliders.Exists(collider => CanRepair(collider.Object)))
            return;
        combatCtrl.HealHP(Object.GetPropController().GetInt("wood_to_hp"));
        ResPileController.Spend(ResPileController.RES_WOOD_NAME, Object.FindDeep("collectWoodPos") ?? Object, null);
    }
}
