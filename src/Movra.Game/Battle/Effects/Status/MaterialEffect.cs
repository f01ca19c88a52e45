/*
 * Applies the material named in the effect's parameters while the status is on and restores the
 * model when it ends, reporting both steps to the playback recorder even when graphics are off.
 */
namespace Movra.Game;

/// <summary>Replaces the material of the affected unit's model, or adds another one on top.</summary>
public sealed class MaterialEffect(JsonTree prop) : StatusEffect(prop)
{
    private readonly MaterialSwap m_swap = new();

    protected override void SetStatus(bool on)
    {
        var (name, add) = (m_prop.GetString("material"), m_prop.GetInt("add_material"));
        var recorder = GlobalManager.instance.playbackRecorder;
        if (!on)
        {
            m_swap.Restore();
            recorder.RecordRestoreMaterial(m_master, add == 1);
        }
        else if (name == "")
        {
            // Stop calls this method again with false, so an effect without a material name ends
            // during its own start.
            Stop();
        }
        else
        {
            if (!BattleMgr.instance.isNoGraphics)
                m_swap.Replace(m_master, name, add == 1);
            recorder.RecordSetMaterial(m_master, name, add == 1);
        }
    }
}
