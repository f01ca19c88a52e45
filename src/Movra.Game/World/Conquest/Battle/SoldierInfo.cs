namespace Movra.Game;

/// <summary>A soldier on his way from one camp to another.</summary>
public sealed class SoldierInfo : Component
{
    private const float Reach = 0.6f;
    private const float DyingSeconds = 0.6f;

    private int actionNum = 3;
    private float m_walked;
    private float m_length;
    private float m_dying;

    /// <summary>How he lies in the end.</summary>
    private Vector3 m_fallen;

    private SceneObject m_figure = null!;

    public EnumCTO.SoldierType soldierType { get; set; }

    /// <summary>What he takes from a foreign camp.</summary>
    public int atkBuild { get; set; } = 1;

    /// <summary>What he adds to an own one.</summary>
    public int defBuild { get; set; } = 1;

    public int life { get; set; } = 1;

    public float moveSpeed { get; set; } = 6;

    public EnumCTO.CampType campType { get; private set; }

    public BuildInfo endBuild { get; private set; } = null!;

    public LineInfo line { get; private set; } = null!;

    public bool IsAlive => life > 0;

    /// <summary>Those whom he has fought: two survivors pass each other.</summary>
    private List<SoldierInfo> Met { get; } = [];

    public void SetInfo(LineInfo path, BuildInfo camp)
    {
        line = path;
        campType = camp.CampType;
        endBuild = path.OtherBuild(camp);
        m_walked = 0;
        m_length = Vector3.Distance(camp.Position, endBuild.Position);
        m_figure = Object.Need("figure");
        Object.Name = "soldier_" + campType;
        EnumCTO.Dye(m_figure.Need("Body"), EnumCTO.ColorOf(campType));
        Transform.Position = camp.Position;
        Transform.LookAt(endBuild.Position);
    }

    /// <summary>False once he is gone.</summary>
    public bool Step(float seconds)
    {
        if (!IsAlive)
        {
            m_dying += seconds;
            m_figure.Transform.LocalEulerAngles = m_fallen * Math.Min(1, 3 * m_dying / DyingSeconds);
            return m_dying < DyingSeconds;
        }
        m_walked += moveSpeed * seconds;
        Transform.Position += Transform.Forward * (moveSpeed * seconds);
        m_figure.Transform.LocalEulerAngles = new Vector3(8, 0, 10 * MathF.Sin(3 * m_walked));
        return m_walked < m_length - BuildInfo.Radius || Arrive();
    }

    /// <summary>Fights an enemy who comes along the same line, once they have reached each other.</summary>
    public void Meet(SoldierInfo other)
    {
        if (!IsAlive || !other.IsAlive || other.campType == campType || !ReferenceEquals(other.line, line)
            || other.endBuild == endBuild
            || m_walked + other.m_walked < m_length - Reach || Met.Contains(other))
            return;
        Met.Add(other);
        EnumCTO.PlaySound("soldierBattle");
        Hit(other.soldierType);
        other.Hit(soldierType);
    }

    private void Hit(EnumCTO.SoldierType tarTp)
    {
        life -= ((int)tarTp + 1) % 3 == (int)soldierType ? 1 : 2;
        // On his back or on his face.
        if (!IsAlive)
            m_fallen = new Vector3(GlobalManager.random.Next(2) == 0 ? -90 : 90, GlobalManager.random.Next(-20, 20), 0);
    }

    /// <summary>True when a full camp of his own sends him on.</summary>
    private bool Arrive()
    {
        if (endBuild.CampType != campType || !endBuild.IsMax())
            endBuild.EnterSoldier(this);
        else if (endBuild.lines.Count > 0 && --actionNum > 0)
        {
            SetInfo(endBuild.GetCurPath(), endBuild);
            return true;
        }
        return false;
    }
}
