namespace Movra.Game;

/// <summary>Teleports the affected unit to the cell in front of the attack's first target.</summary>
public sealed class TeleportEffect(JsonTree prop) : DisplacingEffect(prop)
{
    protected override void OnStart()
    {
        ShowFxAt("start_fx_id", m_master.GetPosition(), m_master);
        if (m_prop["targets"] is List<SceneObject> and [var target, ..] && target != null
            && target.GetFrontGridPosition(1) is { } pos)
            Mover.Teleport(pos, target);
        else
            Stop();
    }
}
