namespace Movra.Game;

/// <summary>
/// Plays either one lasting effect or three in a row: one at this object, a projectile, and one at the target. Also
/// moves the object <see cref="m_Plane"/> up in a spiral again and again.
/// </summary>
public sealed class EffectScript : Component
{
    public EFFECTSTATE m_EffectState = EFFECTSTATE.NOEFFECT;
    public SceneObject? m_Plane;
    public float m_fRotSpeed = 0.01f;
    public float m_fLength = 1;
    public float m_fMaxHeight = 10;
    public float m_fUpSpeed = 0.01f;
    public Template? m_Durable;
    public Template? m_HitEffect;
    public Template? m_Projectile;
    public Template? m_DmgEffect;
    public float m_fDurationDealy;
    public float m_fHitDealy;
    public float m_fProjectileDealy;
    public float m_fDMGDealy;

    /// <summary>The projectile's speed in units per frame.</summary>
    public float m_fProjectileSpeed;

    /// <summary>How many seconds the projectile stays visible after it has stopped.</summary>
    public float m_fDalatTime;
    public Vector3 m_vFirePostion;
    public SceneObject? m_Target;
    public float m_fDeviation = 0.5f;
    public string m_szTargetHurtAmi = "";

    private readonly SceneObject?[] m_activeEffects = new SceneObject?[(int)EFFECTSTATE.NOEFFECT];
    private EFFECTSTATE m_CurEffectState = EFFECTSTATE.NOEFFECT;
    private float m_fAngle;
    private float m_planeHeight;
    private float m_timer;
    private float m_stoppedTime;
    private Vector3 m_vTargetPos;

    public enum EFFECTSTATE
    {
        DURABLE = 0,
        HIT = 1,
        PROJECT = 2,
        DMG = 3,
        NOEFFECT = 4,
    }

    public void SetTarget(SceneObject target) => m_Target = target;

    protected override void OnStarted() => m_planeHeight = Transform.Position.Y;

    protected override void OnFrame()
    {
        MovePlane();
        if (UpdatePhase(EFFECTSTATE.DURABLE, m_Durable, Transform.Position) && m_timer >= m_fDurationDealy)
            EndPhase(null);
        if (UpdatePhase(EFFECTSTATE.HIT, m_HitEffect, Transform.Position) && m_fHitDealy > 0 && m_timer >= m_fHitDealy)
            EndPhase(m_Projectile);
        if (m_Target == null)
            return;
        if (m_EffectState == EFFECTSTATE.PROJECT)
            (m_vTargetPos, m_stoppedTime) = (m_Target.GetPosition() + Vector3.UnitY * m_fDeviation, 0);
        if (UpdatePhase(EFFECTSTATE.PROJECT, m_Projectile, m_vFirePostion))
            Fly(m_activeEffects[(int)EFFECTSTATE.PROJECT]);
        if (UpdatePhase(EFFECTSTATE.DMG, m_DmgEffect, m_Target.GetPosition()) && m_timer >= m_fDMGDealy)
            EndPhase(null);
    }

    private void MovePlane()
    {
        if (m_Plane == null)
            return;
        var center = Transform.Position;
        m_fAngle += m_fRotSpeed;
        m_planeHeight += m_fUpSpeed;
        m_Plane.SetPosition(center.X + MathF.Sin(m_fAngle) * m_fLength, m_planeHeight,
            center.Z + MathF.Cos(m_fAngle) * m_fLength);
        if (m_planeHeight >= center.Y + m_fMaxHeight)
            m_planeHeight = center.Y;
    }

    /// <summary>
    /// Starts a phase if it was requested, or advances the timer of the running phase. Returns whether the phase was
    /// already running.
    /// </summary>
    private bool UpdatePhase(EFFECTSTATE phase, Template? template, Vector3 position)
    {
        if (template == null)
            return false;
        if (m_EffectState == phase)
        {
            Remove(phase);
            var instance = m_activeEffects[(int)phase] = template.Instantiate(null, position, Transform.Rotation);
            if (phase == EFFECTSTATE.PROJECT)
                instance.LookAt(m_vTargetPos);
            m_EffectState = EFFECTSTATE.NOEFFECT;
            m_CurEffectState = phase;
            m_timer = 0;
            return false;
        }

        if (m_CurEffectState == phase)
            m_timer += Time.Delta;
        return m_CurEffectState == phase;
    }

    private void Fly(SceneObject? projectile)
    {
        if (projectile == null)
            return;
        if (m_timer < m_fProjectileDealy
            && Vector3.Distance(projectile.GetPosition(), m_vTargetPos) > m_fProjectileSpeed)
        {
            projectile.SetPosition(Vectors.MoveToward(projectile.GetPosition(), m_vTargetPos, m_fProjectileSpeed));
        }
        else if ((m_stoppedTime += Time.Delta) >= m_fDalatTime)
        {
            m_Target!.GetComponent<Animator>()?.Play(m_szTargetHurtAmi);
            EndPhase(m_DmgEffect);
        }
    }

    private void EndPhase(Template? next)
    {
        Remove(m_CurEffectState);
        if (next != null)
            m_EffectState = m_CurEffectState + 1;
        m_CurEffectState = EFFECTSTATE.NOEFFECT;
    }

    private void Remove(EFFECTSTATE phase)
    {
        if (m_activeEffects[(int)phase] is var effect && effect != null)
            Destroy(effect);
    }
}
