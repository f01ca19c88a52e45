namespace Movra.Game;

/// <summary>A defence tower. Any unit of the player's side can repair it.</summary>
public sealed class TowerController : WoodenDefence
{
    protected override float RepairRange => 2;

    protected override bool CanRepair(SceneObject unit) =>
        unit.FindCombatController() != null && unit.IsMainPlayerHero();

    protected override void OnStart()
    {
        base.OnStart();
        var range = Object.GetPropController().GetFloat("formation_row");
        Object.FindDeep("attackRange")?.SetScale(new Vector3(range, 1, range));
    }
}
