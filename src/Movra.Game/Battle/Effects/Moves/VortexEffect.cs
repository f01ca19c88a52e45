/*
 * Computes one hold position when the effect starts, and each update puts the unit back there. The
 * position isn't recalculated, so a unit that was thrown or dashed away returns to the same point
 * afterwards.
 */
namespace Movra.Game;

/// <summary>
/// Holds the affected unit near the centre of the attack's area, except while the unit is being thrown or is dashing.
/// </summary>
public sealed class VortexEffect(JsonTree prop) : StatusEffect(prop)
{
    private const float HoldDistance = 1.04f;

    /// <summary>
    /// If this throws, EffectBuilder.CreateEffect catches it and returns null, so the unit gets no
    /// vortex.
    /// </summary>
    private readonly Vector3 m_center = prop["area_center"] as Vector3?
        ?? throw new FormatException("a vortex needs an \"area_center\"");
    private Vector3 m_holdPosition;

    private bool IsBeingMoved => Behavior.currentState is XCompositeState states
        ? (states.GetSubState("HitBack") ?? states.GetSubState("HitFly") ?? states.GetSubState("Bounce")) != null
        : Behavior.currentStateName is "Charge" or "LeanBackAndDizzy" or "CircleMove" or "GoAndBackMove"
            or "JumpAndAttack" or "BlinkGoBack";

    public override void SmartUpdate()
    {
        base.SmartUpdate();
        // Keeps the unit's current height and fixes only X and Z.
        if (!m_master.IsAlive())
            Stop();
        else if (!IsBeingMoved)
            m_master.SetPosition(m_holdPosition with { Y = m_master.GetPosition().Y });
    }

    public override void Pause()
    {
        base.Pause();
        if (m_master.IsAlive())
            Tween.PauseAll(m_master);
    }

    public override void Resume()
    {
        base.Resume();
        if (m_master.IsAlive())
            Tween.PauseAll(m_master, pause: false);
    }

    protected override void OnStart()
    {
        base.OnStart();
        var pos = m_master.GetPosition();
        var away = pos with { Y = GlobalManager.GetHeight(pos.X, pos.Z) } - m_center;
        // With an offset of (3, 0, 4), length 5, the unit is held at (0.624, 0, 0.832) from the
        // centre. A unit closer than HoldDistance is moved outwards. A zero offset has no
        // direction and normalizing it would give NaN, hence the separate case.
        m_holdPosition = away == Vector3.Zero ? m_center : m_center + Vector3.Normalize(away) * HoldDistance;
    }

    protected override void SetStatus(bool on) => Behavior.SetNoMove(on);
}
