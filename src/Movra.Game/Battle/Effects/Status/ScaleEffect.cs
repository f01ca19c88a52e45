/*
 * Multiplies the unit's own scale by the effect's until the effect stops.
 */
namespace Movra.Game;

/// <summary>Makes the affected unit's model larger or smaller.</summary>
public sealed class ScaleEffect(JsonTree prop) : StatusEffect(prop)
{
    private string m_uid = "";

    protected override void SetStatus(bool on)
    {
        if (!on)
            Avatar.CancelScale(m_uid);
        // A unit scale of 1.5 and an effect scale of 2 give 3 when on, 1.5 when off.
        var scale = m_master.GetPropController().GetFloat("scale", 1) * (on ? m_prop.GetFloat("scale", 1) : 1);
        m_uid = Avatar.Scale(scale, m_prop.GetFloat("scale_speed", 1));
    }
}
