namespace Movra.Game;

/// <summary>An attack that jumps from one target to the next.</summary>
public sealed class ChainAttackController() : AttackController("chain")
{
    public override void StartAttack()
    {
        if (IsAttackerDead())
            return;
        base.StartAttack();
        PlayFx(on_fx_hit_target, null);
    }

    public override void PlayFx(CsCallbackFunc? onHit, CsCallbackFunc? on_over)
    {
        if (Targets.Count == 0)
        {
            on_over?.Invoke(XEvent.Empty);
            return;
        }
        foreach (var entry in Skill.GetSubJsonTreeList("execute_fx"))
        {
            var id = entry.GetString("id");
            if (GetFxRow(id) is not { } row)
                continue;
            var type = row.GetString("type");
            if (FxHelper.IsFlyFx(type) || FxHelper.IsChainFx(type))
                LaunchProjectile(JsonTree.Create("fx_id", id, "sender", Attacker, "src_object", Attacker,
                    "targets", m_attackCxt.targets),
                    onHit, _ => DelayCall(GetBeamDuration(row), e => on_over?.Invoke(e)));
            else
                __play_single_exec_fx(entry, onHit, on_over);
        }
    }

    /// <summary>
    /// Returns how long one beam of the chain lasts. A beam hits at its end, and the last beam may end after the chain
    /// itself.
    /// </summary>
    private static float GetBeamDuration(JsonTree chainRow) =>
        ConfigManager.GetConfig("fx", chainRow.GetString("unit_fx_id"))?.GetFloat("keep_time") ?? 0;

    private void on_fx_hit_target(XEvent e) => DoExecute(e.ps.GetSceneObject("target"));
}
