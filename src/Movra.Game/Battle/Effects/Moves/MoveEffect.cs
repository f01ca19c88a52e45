namespace Movra.Game;

/// <summary>Makes the affected unit walk "distance" rows forward, if the cell there is free.</summary>
public sealed class MoveEffect(JsonTree prop) : DisplacingEffect(prop)
{
    protected override void OnStart()
    {
        ShowFxOnUnit("start_fx_id", m_master);
        var cell = Grid.GetFrontGrid(m_master, m_prop.GetInt("distance"));
        if (cell != -1 && Grid.IsGridCanComeIn(m_master, cell))
            Mover.MoveToFixedPos(Grid.GetGridCenter(cell), -1, false);
    }

    protected override void OnStop()
    {
        Mover.StopMove();
        base.OnStop();
    }
}
