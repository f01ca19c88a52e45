namespace Movra.Game;

/// <summary>Teleports the affected unit in front of the first target of its attack.</summary>
public sealed class TeleportEffect(JsonTree prop) : DisplacingEffect(prop)
{
    protected override void OnStart()
    {
        ShowAt("start_fx_id", m_master.GetPosition(), m_master);
        if (m_prop["targets"] is List<SceneObject> and [var target, ..] && target != null
            && target.GetFrontGridPosition(1) is { } pos)
            Mover.Teleport(pos, target);
        else
            Stop();
    }
}
