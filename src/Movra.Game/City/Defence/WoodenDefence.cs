namespace Movra.Game;

/// <summary>
/// A fence or a tower. It is repaired while a helper stands nearby, and uses up the hero's wood if he has any.
/// </summary>
public abstract class WoodenDefence : XSmartBehaviour
{
    private static readonly int s_unitLayer = Layers.Mask("XObject");

    private readonly List<Collider> m_near = [];

    protected CombatController combatCtrl => Object.GetCombatController();

    /// <summary>Maximum distance between the fence or tower and a helper who repairs it.</summary>
    protected abstract float HelperRange { get; }

    protected abstract bool IsHelper(SceneObject unit);

    protected override void OnStart() => StartSmartUpdate();

    protected override void SmartUpdate()
    {
        if (Object.IsDead() || combatCtrl.GetHP() >= combatCtrl.GetMaxHP())
            return;
        PhysicsWorld.Current.OverlapSphere(Transform.Position, HelperRange, m_near, s_unitLayer);
        if (!m_near.Exists(collider => IsHelper(collider.Object)))
            return;
        combatCtrl.HealHP(Object.GetPropController().GetInt("wood_to_hp"));
        ResPileController.Spend(ResPileController.RES_WOOD_NAME, Object.FindDeep("collectWoodPos") ?? Object, null);
    }
}
