namespace Movra.Game;

/// <summary>Makes a unit run to the cell two grid rows in front of a target.</summary>
public sealed class ChargeController : XBattleSmartBehaviour
{
    private bool m_isCharging;
    private SceneObject? m_target;
    private float m_speed;
    private float m_farDist;
    private StdCallbackFunc? m_cb;

    /// <param name="target">The target. The unit stands still while this is null or dead.</param>
    /// <param name="farDist">The distance in grid rows beyond which the unit gives up.</param>
    /// <param name="cb">Called when the run stops.</param>
    public void Charge(SceneObject? target, float speed, float farDist, StdCallbackFunc? cb = null)
    {
        m_isCharging = true;
        m_target = target;
        m_speed = speed;
        m_farDist = farDist;
        m_cb = cb;
        GlobalManager.instance.playbackRecorder.RecordCharge(Object, target, speed, farDist);
    }

    public void UpdateTarget(SceneObject? target)
    {
        if (ReferenceEquals(target, m_target))
            return;
        m_target = target;
        GlobalManager.instance.playbackRecorder.RecordUpdateChargeTarget(Object, target);
    }

    public void StopCharge()
    {
        m_isCharging = false;
        m_cb?.Invoke();
        GlobalManager.instance.playbackRecorder.RecordStopCharge(Object);
    }

    protected override void OnRenderFrameUpdate()
    {
        if (!m_isCharging || m_target.IsNullOrDead())
            return;
        var position = Object.GetPosition();
        if (Object.IsDead() || m_target!.GetFrontGridPosition(2) is not { } goal
            || GridManager.instance.GetGridZDistance(position, goal) > m_farDist)
        {
            StopCharge();
            return;
        }

        Object.SetPosition(Vectors.MoveToward(position, goal, m_speed * BattleTimeMgr.instance.deltaTime));
        Object.LookAtGroundPosition(m_target!.GetPosition());
        if (Vector3.DistanceSquared(Object.GetPosition(), goal) < 0.001f)
            StopCharge();
    }
}
