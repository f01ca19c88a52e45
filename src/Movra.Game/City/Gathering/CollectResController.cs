/*
 * Scans around the hero at intervals and makes idle pieces fly to him. A piece counts only on
 * arrival, when its callback adds one to the main actor's resources and to collectRes, which a
 * later scan shows as floating text and resets. Separately, a kill_enemy event can send him to the
 * BackToWarehouse state.
 */
namespace Movra.Game;

/// <summary>
/// Lets the city's hero pick up resources from the ground. In automatic mode, also sends him to deliver them after each
/// tree, maize plant or stone.
/// </summary>
public sealed class CollectResController : XSmartBehaviour
{
    private const float flowInterval = 0.8f;
    private const float PickUpRange = 3.2f;
    private const float AutoPickUpRange = 100;

    private static readonly int layerMask = Layers.GetMask("Wood");

    private readonly List<Collider> m_nearbyColliders = [];
    private double nextFlowTime;

    /// <summary>Number of pieces that no floating text has shown yet.</summary>
    private int collectRes;

    private static bool IsAutomatic => InputMgr.instance.mainHeroState == InputMgr.enMainHeroState.AutoCutTree;

    protected override void OnStart()
    {
        // The hero must be registered with InputMgr before this runs, or neither the scan nor the
        // listener starts.
        if (InputMgr.instance.m_mainHero != Object)
            return;
        StartSmartUpdate();
        Object.GetEventController().SetEventListener("kill_enemy", this, e =>
        {
            var monsterType = e.ps.GetSceneObject("target")?.GetPropController()!.GetString("monster_type");
            if (IsAutomatic && monsterType is "tree" or "maize" or "stone")
                Object.Need<SkillBehaviorController>().GotoState("BackToWarehouse");
        });
    }

    protected override void SmartUpdate()
    {
        PhysicsWorld.Current.OverlapSphere(Transform.Position, IsAutomatic ? AutoPickUpRange : PickUpRange,
            m_nearbyColliders, layerMask);
        // FlyTo takes a piece out of the Idle state at once, so a later scan can't collect it
        // twice.
        foreach (var collider in m_nearbyColliders)
            if (collider.Object.GetComponent<ResDropItem>() is { } piece && piece.IsIdle())
                Collect(piece);
        // Pieces that land within 0.8 seconds of the last text share the next one: three arrivals
        // show a single +3.
        if (collectRes == 0 || nextFlowTime >= Time.Now)
            return;
        Object.GetAvatarController().FlowTextByID("flow_wood", "+" + NumberFormat.ToInvariant(collectRes));
        (collectRes, nextFlowTime) = (0, Time.Now + flowInterval);
    }

    private void Collect(ResDropItem piece) => piece.FlyTo(Object, () =>
    {
        collectRes++;
        GlobalManager.main_actor?.Need<ResController>().Add(piece.type, 1);
    });
}
