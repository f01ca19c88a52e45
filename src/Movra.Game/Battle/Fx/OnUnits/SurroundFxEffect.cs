/*
 * Attaches like its base class, then lets Orbit move the effect on each rendered frame and
 * corrects its distance from the bone.
 */
namespace Movra.Game;

/// <summary>An effect that circles a bone of its unit.</summary>
public sealed class SurroundFxEffect : AttachFxEffect
{
    private Orbit m_orbit;

    protected override bool ApplyTo(SceneObject unit)
    {
        m_orbit = new Orbit(m_prop);
        return base.ApplyTo(unit);
    }

    protected override void OnRenderFrameUpdate()
    {
        if (!HasGraphics || State != STATE.INITED || Transform.Parent is not { } bone)
            return;
        m_orbit.Advance(Transform, bone.Position, GetTime());
        var away = Transform.Position - bone.Position;
        var distance = away.Length();
        // At the centre there is no direction to push along, so bone.Forward supplies one. With
        // radius 2, a distance of 3.5 is eased back, but 2.8 is left alone.
        if (distance < 0.0001f)
            Transform.Position = bone.Position + bone.Forward * m_orbit.Radius;
        else if (Math.Abs(distance - m_orbit.Radius) > 1)
            Transform.Position = Vector3.Lerp(
                Transform.Position, bone.Position + away / distance * m_orbit.Radius,
                Math.Clamp(m_orbit.Speed * DeltaSeconds, 0, 1));
    }
}
