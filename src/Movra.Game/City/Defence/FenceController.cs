namespace Movra.Game;

/// <summary>A piece of a fence. It looks broken when at most half of its health is left.</summary>
public sealed class FenceController : WoodenDefence
{
    protected override float RepairRange => 2 * (Object.GetComponentInChildren<CapsuleCollider>()?.Radius ?? 1);

    public void UpdateFenceState()
    {
        var isWhole = combatCtrl.GetHpRatio() > 0.5f;
        Object.FindDeep("mutou_a")?.SetActive(isWhole);
        Object.FindDeep("mutou_b")?.SetActive(!isWhole);
    }

    protected override bool CanRepair(SceneObject unit) => unit == InputMgr.instance.mainHero;

    protected override void OnStart()
    {
        m_waitInterval = 0.5f;
        base.OnStart();
        Object.GetPropController().SetPropertyChangeEventListener("hp", this, _ => UpdateFenceState());
        UpdateFenceState();
    }
}
