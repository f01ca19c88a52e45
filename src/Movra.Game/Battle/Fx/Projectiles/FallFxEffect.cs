namespace Movra.Game;

/// <summary>
/// Creates a projectile that falls from "height" above a point onto the terrain, and then ends. The projectile uses the
/// same table row as this effect.
/// </summary>
public sealed class FallFxEffect : FxEffect
{
    protected override void OnInit()
    {
        var from = GetPoint("src_pos") + Vector3.UnitY * m_prop.GetFloat("height");
        // Multiplies "angle" by the factor for radians, although FromEuler expects degrees. The table's values allow
        // for this.
        var down = Vector3.Transform(-Vector3.UnitY,
            Rotations.FromEuler(m_prop.GetFloat("angle") * Rotations.RadiansPerDegree, 0, 0));
        if (GlobalManager.RaycastTerrain(new Ray(from, down), out var ground) == null)
        {
            var scene = GlobalManager.instance.currentScene.GetString("scene_name", "unknown");
            Log.Info($"fall fx can not RaycastTerrain:scene name {scene} unit_pos:{from}");
            Finish();
            return;
        }

        ObjectBuilder.CreateFxEffect(JsonTree.Create(
            "fx_id", m_prop.GetString("fx_id"), "sender", m_sender, "src_pos", from,
            "tgt_pos", ground.Point + new Vector3(0, 0.1f, 0),
            "type", "fly", "speed", m_prop.GetFloat("speed", FlyFxEffect.DefaultSpeed), "on_hit", m_hit_call_back,
            "userdata", m_userdata, "belong_skill_id", m_prop.GetString("belong_skill_id")));
        OnPlayOver();
    }

    protected override void Finish()
    {
        var fxUid = uid;
        InvokeCallback(m_hit_call_back, "on_hit", "userdata", m_userdata);
        if (IsAlive(fxUid))
            OnPlayOver();
    }
}
