namespace Movra.Game;

/// <summary>Sends the unit back to its home cell if it is too far away.</summary>
public sealed class XGoBackState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private float m_timeOver;

    /// <summary>Sends a unit to its home cell. Returns false if the unit is already near enough.</summary>
    public static bool SendHome(BehaviorController controller)
    {
        var props = controller.Object.GetPropController();
        var homePosition = Grid.GetGridCenter(props.GetInt("init_x"), props.GetInt("init_z"));
        if (Vector3.Distance(controller.Transform.LocalPosition, homePosition) <= controller.goBackDis)
            return false;
        controller.MoveTo(homePosition);
        return true;
    }

    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        m_timeOver = GetTime() + GlobalManager.combatRandom.Range(1, 1.8f);
        SendHome(m_behaviorCtrl);
    }

    public override void OnSmartUpdate()
    {
        if (GetTime() > m_timeOver)
            m_behaviorCtrl.Alert();
    }
}
