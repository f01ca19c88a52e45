namespace Movra.Game;

/// <summary>Determines the types of visual effects and creates common ones for the combat rules.</summary>
public static class FxHelper
{
    /// <summary>Returns the "type" of an effect's row; empty for an unknown effect.</summary>
    public static string TypeOf(string fxID) => ConfigManager.GetConfig("fx", fxID)?.GetString("type") ?? "";

    public static bool IsFlyFx(string type) => type is "fly" or "fly_surround" or "spline_fly" or "fly_chain";

    public static bool IsFlyColliderFx(string type) => type == "fly_collider";

    public static bool IsFlyColliderFx(JsonTree? row)
    {
        if (row is null)
            GlobalManager.LogError("unknown fx ");
        return row != null && IsFlyColliderFx(row.GetString("type"));
    }

    public static bool IsChainFx(string type) => type is "chain" or "chain_many";

    public static bool IsFallFx(string type) => type == "fall";

    /// <summary>
    /// Sends a projectile or beam from a unit (or from a point, if there is no unit) to another unit or point. Returns
    /// null if effects of this type don't travel.
    /// </summary>
    public static SceneObject? CreateFlyFx(string fxID, SceneObject? source, Vector3 sourcePos, SceneObject? target,
        Vector3 targetPos)
    {
        var type = TypeOf(fxID);
        if (!IsFlyFx(type) && !IsFlyColliderFx(type) && !IsChainFx(type))
            return null;
        var parameters = JsonTree.Create("fx_id", fxID, "sender", source);
        if (source != null)
            parameters.SetObject("src_object", source);
        else
            parameters.SetObject("src_pos", sourcePos);
        if (target != null)
            parameters.SetObject("target_object", target);
        // Passes the target's position too, because piercing projectiles ignore "target_object".
        parameters.SetObject("tgt_pos", target != null ? target.GetPosition() : targetPos);
        return ObjectBuilder.CreateFxEffect(parameters);
    }

    public static SceneObject? CreateSceneFx(string fxID, Vector3 pos, SceneObject? sender) =>
        ObjectBuilder.CreateFxEffect(JsonTree.Create("fx_id", fxID, "sender", sender, "src_pos", pos));

    /// <summary>Attaches an effect to one target after the other, with a delay between them.</summary>
    public static void AttachFx(
        AttackController attack, IReadOnlyList<SceneObject?> targets, SceneObject? attacker, string fxID,
        float beginTime, float interval)
    {
        for (var i = 0; i < targets.Count; i++)
        {
            var target = targets[i];
            attack.DelayCall(beginTime + i * interval, _ =>
            {
                if (!target.IsNullOrDead())
                    target!.GetAvatarController().AddFX(attacker, fxID);
            });
        }
    }

    public static void CreatePosFx(AttackController attack, Vector3 pos, SceneObject? attacker, string fxID,
        float beginTime) =>
            attack.DelayCall(beginTime, _ => CreateSceneFx(fxID, pos, attacker));
}
