/*
 * Parents the effect's holder to a bone of the unit and reports the hit at once; for a dead unit
 * it returns false before doing either.
 */
namespace Movra.Game;

/// <summary>An effect attached to a bone of a living unit.</summary>
public class AttachFxEffect : UnitFxEffect
{
    public string attach_point => BoneName("src_bone");

    protected override bool ApplyTo(SceneObject unit)
    {
        if (unit.IsDead())
            return false;
        // Without graphics the unit itself takes the bone's place, so a missing bone can't throw
        // here.
        var bone = HasGraphics ? FindBone(unit, attach_point) : unit;
        if (bone == null)
            throw new KeyNotFoundException($"fail to find bone {attach_point} fx id:{fx_id}");
        SceneObjectEx.SetParent(Object, bone);
        if (LoadVisual() != null && CombatFreezeManager.instance.IsCombatFreezeState())
            unit.FindAvatarController()?.RefreshOverlay();
        InvokeCallback(m_hit_call_back, "on_hit", "userdata", m_userdata);
        return true;
    }
}
