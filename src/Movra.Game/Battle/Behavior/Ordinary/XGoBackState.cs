namespace Movra.Game;

/// <summary>Leads a unit that has strayed back to its home cell.</summary>
public sealed class XGoBackState(string name, BehaviorController ctrl) : XBehaviorState(name, ctrl)
{
    private float m_timeOver;

    /// <summary>Sends a unit to its home cell. Returns false if the unit is already near enough.</summary>
    public static bool SendHome(BehaviorController unit)
    {
        var props = unit.Object.GetPropController();
        var home = Grid.GetGridCenter(props.GetInt("init_x"), props.GetInt("init_z"));
        if (Vector3.Distance(unit.Transform.LocalPosition, home) <= unit.goBackDis)
            return false;
        unit.MoveTo(home);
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
