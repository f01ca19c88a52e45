namespace Movra.Game;

/// <summary>Draws its bearer in another material, or with one more over his own.</summary>
public sealed class MaterialEffect(JsonTree prop) : StatusEffect(prop)
{
    private readonly MaterialSwap m_swap = new();

    protected override void Switch(bool on)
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
