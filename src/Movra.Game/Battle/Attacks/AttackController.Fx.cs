namespace Movra.Game;

// Plays the visual effects and launches the projectiles that a skill lists in "execute_fx".
public abstract partial class AttackController
{
    private const float DefaultInterval = 0.2f;

    public virtual void PlayFx(CsCallbackFunc? on_fx_hit_target, CsCallbackFunc? on_over)
    {
        var entries = Skill.GetSubJsonTreeList("execute_fx");
        var projectileCount = entries.Count(IsProjectile);
        var projectileIndex = 0;
        foreach (var entry in entries)
        {
            if (IsProjectile(entry))
                __play_single_exec_fx(entry, on_fx_hit_target, on_over, projectileCount, projectileIndex++);
            else
                __play_single_exec_fx(entry, on_fx_hit_target, on_over);
        }
    }

    /// <summary>Returns the table row of a visual effect, or null after logging that it is missing.</summary>
    protected static JsonTree? GetFxRow(string fxID)
    {
        var row = ConfigManager.GetConfig("fx", fxID);
        if (row is null)
            GlobalManager.LogException(new KeyNotFoundException("unknown fx ,id:" + fxID));
        return row;
    }

    protected static bool IsProjectile(string type) =>
        FxHelper.IsFlyFx(type) || FxHelper.IsChainFx(type) || FxHelper.IsFlyColliderFx(type);

    /// <param name="projectileCount">The skill's number of projectile effects. An effect with the target type
    /// <see cref="FX_TARGET_TYPE.TARGET"/> only gets its share of the targets.</param>
    /// <param name="projectileIndex">The index of this projectile effect. The last one also gets the targets that
    /// remain after the division.</param>
    protected void __play_single_exec_fx(
        JsonTree entry, CsCallbackFunc? onHit, CsCallbackFunc? onOver, int projectileCount = 1, int projectileIndex = 0)
    {
        var (id, delay, interval) =
            (entry.GetString("id"), entry.GetFloat("begin_time"), entry.GetFloat("interval", DefaultInterval));
        switch ((FX_TARGET_TYPE)entry.GetInt("target_type"))
        {
            case FX_TARGET_TYPE.SELF:
                DelayCall(delay, _ => AttachFx(Attacker, id));
                break;
            case FX_TARGET_TYPE.TARGET:
                var share = Targets.Count / projectileCount;
                var first = projectileIndex * share;
                ForEachTarget(first, projectileIndex == projectileCount - 1 ? Targets.Count : first + share, delay,
                    interval,
                    (target, i) =>
                    {
                        if (!target.IsCorpse() && target.IsAlive())
                            CreateAttackFx(id, target, target.GetPosition(), target, onHit, onOver, i);
                    });
                break;
            case FX_TARGET_TYPE.TARGET_POINT:
                ForEachTarget(
                    0, Targets.Count, delay, interval,
                    (target, i) => CreateAttackFx(id, null, target.GetPosition(), null, onHit, onOver, i));
                break;
            case var targetType:
                ForEachPoint(targetType, delay, interval, point =>
                    CreateAttackFx(id, null, point, point, onHit, onOver, 0));
                break;
        }
    }

    /// <summary>
    /// Calls an action for each target in turn, at the given interval. Skips targets that no longer exist.
    /// </summary>
    protected void ForEachTarget(int start, int end, float delay, float interval, Action<SceneObject, int> act)
    {
        for (var i = start; i < end; i++)
        {
            var target = Targets[i];
            var index = i;
            DelayCall(delay + interval * (i - start), _ =>
            {
                if (target != null)
                    act(target, index);
            });
        }
    }

    /// <summary>Calls an action for a point of the attack's area, or for each selected spot in turn.</summary>
    protected void ForEachPoint(FX_TARGET_TYPE targetType, float delay, float interval, Action<Vector3> act)
    {
        IReadOnlyList<Vector3> points = targetType switch
        {
            FX_TARGET_TYPE.AREA_FRONT => [m_attackCxt.areaFront],
            FX_TARGET_TYPE.AREA_CENTER => [m_attackCxt.areaCenter],
            FX_TARGET_TYPE.AREA_FAR => [m_attackCxt.areaFar],
            FX_TARGET_TYPE.AREA_SELECTED_POINT => Spots,
            _ => [],
        };
        foreach (var (i, point) in points.Index())
            DelayCall(delay + interval * i, _ => act(point));
    }

    protected void AttachFx(SceneObject? unit, string fxID)
    {
        if (unit != null && !unit.IsCorpse() && unit.IsAlive())
            unit.GetAvatarController().AddFX(Attacker, fxID);
    }

    /// <summary>Starts a projectile effect and keeps the attack running until the effect ends.</summary>
    /// <param name="endsWithHit">Whether the hit is the last event that the effect reports.</param>
    protected void LaunchProjectile(JsonTree parameters, CsCallbackFunc? onHit, CsCallbackFunc? onOver,
        bool endsWithHit = false)
    {
        var attackNumber = m_attackNumber;
        var isPending = true;
        m_waitForFxFinishCallbackCount++;
        parameters.SetEventCallback("on_hit", e => Report(onHit, e, endsWithHit));
        parameters.SetEventCallback("on_over", e => Report(onOver, e, true));
        if (ObjectBuilder.CreateFxEffect(parameters) == null)
            Report(null, XEvent.Empty, true);

        void Report(CsCallbackFunc? call, XEvent e, bool isLast)
        {
            if (attackNumber != m_attackNumber)
                return;
            if (isLast && isPending)
                (isPending, m_waitForFxFinishCallbackCount) = (false, m_waitForFxFinishCallbackCount - 1);
            if (call != null)
                RunStep(call, e);
        }
    }

    private static bool IsProjectile(JsonTree entry) => IsProjectile(FxHelper.TypeOf(entry.GetString("id")));

    private void CreateAttackFx(
        string fxID, SceneObject? target, Vector3 pos, object? userdata, CsCallbackFunc? onHit, CsCallbackFunc? onOver,
        int fxIndex)
    {
        if (IsAttackerDead() || GetFxRow(fxID) is not { } row)
            return;
        var isProjectile = IsProjectile(row.GetString("type"));
        if (!isProjectile && target != null)
        {
            AttachFx(target, fxID);
            return;
        }
        var parameters = JsonTree.Create("fx_id", fxID, "sender", Attacker, "src_object", Attacker, "tgt_pos", pos,
            "userdata", userdata);
        if (!isProjectile)
        {
            parameters["src_pos"] = pos;
            ObjectBuilder.CreateFxEffect(parameters);
            return;
        }
        parameters["src_camp"] = m_attackCxt.camp;
        parameters["target_object"] = target;
        if (row.GetString("src_bone") is var bone && bone.Contains("{0}", StringComparison.Ordinal))
            parameters["src_bone"] = bone.Replace("{0}", fxIndex.ToString(CultureInfo.InvariantCulture),
                StringComparison.Ordinal);
        LaunchProjectile(parameters, onHit, onOver);
    }
}
