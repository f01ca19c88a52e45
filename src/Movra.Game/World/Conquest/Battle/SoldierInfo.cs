namespace Movra.Game;

/// <summary>A soldier on his way from one camp to another.</summary>
public sealed class SoldierInfo : Component
{
    private const float FightDistance = 0.6f;
    private const float DyingSeconds = 0.6f;

    private int m_linesLeft = 3;
    private float m_walkedDistance;
    private float m_pathLength;
    private float m_dyingTime;

    /// <summary>The rotation of the figure when the soldier has fallen, in degrees.</summary>
    private Vector3 m_fallenAngles;

    private SceneObject m_figure = null!;

    public EnumCTO.SoldierType soldierType { get; set; }

    /// <summary>How many soldiers an enemy camp loses when this soldier enters it.</summary>
    public int atkBuild { get; set; } = 1;

    /// <summary>How many soldiers a camp of his own side gains when this soldier enters it.</summary>
    public int defBuild { get; set; } = 1;

    public int life { get; set; } = 1;

    public float moveSpeed { get; set; } = 6;

    public EnumCTO.CampType campType { get; private set; }

    public BuildInfo endBuild { get; private set; } = null!;

    public LineInfo line { get; private set; } = null!;

    public bool IsAlive => life > 0;

    /// <summary>
    /// The enemies that this soldier has already fought. Soldiers who both survive a fight pass each other.
    /// </summary>
    private List<SoldierInfo> PastOpponents { get; } = [];

    public void SetInfo(LineInfo path, BuildInfo camp)
    {
        line = path;
        campType = camp.CampType;
        endBuild = path.OtherBuild(camp);
        m_walkedDistance = 0;
        m_pathLength = Vector3.Distance(camp.Position, endBuild.Position);
        m_figure = Object.Need("figure");
        Object.Name = "soldier_" + campType;
        EnumCTO.SetColor(m_figure.Need("Body"), EnumCTO.ColorOf(campType));
        Transform.Position = camp.Position;
        Transform.LookAt(endBuild.Position);
    }

    /// <summary>Moves the soldier, or continues his fall if he is dead. Returns false once he can be removed.</summary>
    public bool Step(float seconds)
    {
        if (!IsAlive)
        {
            m_dyingTime += seconds;
            m_figure.Transform.LocalEulerAngles = m_fallenAngles * Math.Min(1, 3 * m_dyingTime / DyingSeconds);
            return m_dyingTime < DyingSeconds;
        }
        m_walkedDistance += moveSpeed * seconds;
        Transform.Position += Transform.Forward * (moveSpeed * seconds);
        m_figure.Transform.LocalEulerAngles = new Vector3(8, 0, 10 * MathF.Sin(3 * m_walkedDistance));
        return m_walkedDistance < m_pathLength - BuildInfo.Radius || EnterCamp();
    }

    /// <summary>
    /// Makes this soldier fight another if they are enemies, meet on the same line and haven't fought yet.
    /// </summary>
    public void TryFight(SoldierInfo other)
    {
        if (!IsAlive || !other.IsAlive || other.campType == campType || !ReferenceEquals(other.line, line)
            || other.endBuild == endBuild
            || m_walkedDistance + other.m_walkedDistance < m_pathLength - FightDistance
            || PastOpponents.Contains(other))
            return;
        PastOpponents.Add(other);
        EnumCTO.PlaySound("soldierBattle");
        TakeHit(other.soldierType);
        other.TakeHit(soldierType);
    }

    private void TakeHit(EnumCTO.SoldierType opponentType)
    {
        life -= ((int)opponentType + 1) % 3 == (int)soldierType ? 1 : 2;
        // Lets the dead soldier fall on his back or on his face, at random.
        if (!IsAlive)
            m_fallenAngles =
                new Vector3(GlobalManager.random.Next(2) == 0 ? -90 : 90, GlobalManager.random.Next(-20, 20), 0);
    }

    /// <summary>
    /// Enters the camp at the end of the line. Returns true if the soldier walks on to another camp instead, because
    /// this one belongs to his own side and is full.
    /// </summary>
    private bool EnterCamp()
    {
        if (endBuild.CampType != campType || !endBuild.IsMax())
            endBuild.EnterSoldier(this);
        else if (endBuild.lines.Count > 0 && --m_linesLeft > 0)
        {
            SetInfo(endBuild.GetCurPath(), endBuild);
            return true;
        }
        return false;
    }
}
