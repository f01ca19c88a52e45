namespace Movra.Game;

/// <summary>
/// A camp in a conquest battle. It sends soldiers along its lines to other camps; without lines, it gains soldiers.
/// </summary>
public sealed partial class BuildInfo : Component
{
    public const float Radius = 1.25f;

    private const float MaxInterval = 10;
    private const float DecisionInterval = 1.5f;

    private (int Count, float Seconds)[] m_growthIntervals = [];
    private (int Count, float Seconds)[] m_sendIntervals = [];
    private (int Lines, float Factor)[] m_intervalFactors = [];
    private CityMapMgr m_map = null!;
    private int soldiersPerFloor;
    private int curLineIndex = -1;
    private float m_lastGrowthTime;
    private float m_lastSendTime;
    private float m_lastDecisionTime = 4;

    public int maxNum { get; set; } = 30;

    public EnumCTO.SoldierType soldierType { get; set; }

    /// <summary>The path of the soldier's template.</summary>
    public string soldierPre { get; set; } = "";

    public int id { get; private set; }

    public int curNum { get; private set; }

    public EnumCTO.CampType CampType { get; private set; }

    /// <summary>The numbers of soldiers at which the camp gets its first line, its second line, and so on.</summary>
    public int[] lineUnlockNum { get; private set; } = [];

    public int maxLine { get; private set; }

    /// <summary>The lines along which the camp sends soldiers.</summary>
    public List<LineInfo> lines { get; } = [];

    public Vector3 Position => Transform.Position;

    private bool IsEnemy => CampType > EnumCTO.CampType.Blue;

    /// <param name="row">The camp's row in the table "city_level".</param>
    public void Init(CityMapMgr map, int number, JsonTree row)
    {
        var rule = ConfigManager.Table("city_rule");
        m_map = map;
        id = number;
        curNum = row.GetInt("lv");
        CampType = (EnumCTO.CampType)row.GetInt("belong");
        lineUnlockNum = [.. Steps("city_line").Select(static step => step.Item1)];
        m_growthIntervals = Steps("city_up");
        m_sendIntervals = Steps("city_speed");
        m_intervalFactors = Steps("line_speed");
        soldiersPerFloor = rule.GetInt("city_lv");
        SetModel();

        (int, float)[] Steps(string name) =>
        [
            .. rule.GetSubJsonTree(name)!.GetKeys()
                .Select(key => (int.Parse(key, CultureInfo.InvariantCulture), rule.GetFloat($"{name}.{key}"))),
        ];
    }

    public bool IsMax() => curNum >= maxNum;

    public bool HasFreeLine() => lines.Count < maxLine;

    public bool HasConnect(BuildInfo other)
    {
        foreach (var line in lines)
            if (line.OtherBuild(this) == other)
                return true;
        return false;
    }

    public void AddConnect(LineInfo line)
    {
        if (HasFreeLine() && !lines.Contains(line))
            lines.Add(line);
    }

    public void RemoveConnect(LineInfo line) => lines.Remove(line);

    /// <summary>Selects the next of the camp's lines in turn, and returns it for the next soldier.</summary>
    public LineInfo GetCurPath() => lines[curLineIndex = curLineIndex + 1 >= lines.Count ? 0 : curLineIndex + 1];

    /// <summary>Returns the seconds after which the camp gains its next soldier.</summary>
    public float GetUpSpeed() => GetInterval(m_growthIntervals);

    /// <summary>Returns the seconds after which the camp sends its next soldier.</summary>
    public float GetOutSpeed()
    {
        foreach (var (count, factor) in m_intervalFactors)
            if (count == lines.Count)
                return GetInterval(m_sendIntervals) * factor;
        return GetInterval(m_sendIntervals);
    }

    /// <param name="now">How long the level has been played, in seconds.</param>
    public void Step(float now)
    {
        if (CampType == EnumCTO.CampType.White)
            return;
        if (now - m_lastGrowthTime >= GetUpSpeed())
        {
            m_lastGrowthTime = now;
            if (lines.Count == 0)
                AddSoldiers(1);
        }
        if (now - m_lastSendTime >= GetOutSpeed())
        {
            m_lastSendTime = now;
            if (lines.Count > 0)
                m_map.CreateSoldier(this);
        }
        if (IsEnemy && now - m_lastDecisionTime >= DecisionInterval)
        {
            m_lastDecisionTime = now;
            if (m_map.Random.Next(9) < 7)
                ConnectToRandomCamp();
        }
    }

    public void EnterSoldier(SoldierInfo soldier)
    {
        if (soldier.campType == CampType)
        {
            AddSoldiers(soldier.defBuild);
            return;
        }
        AddSoldiers(-soldier.atkBuild);
        var isOwn = soldier.campType == EnumCTO.CampType.Blue;
        if (isOwn)
            EnumCTO.PlaySound("enterTower");
        if (curNum > 0)
            return;
        ChangeOwner(soldier.campType);
        if (isOwn)
            EnumCTO.PlaySound("occupied");
    }

    /// <summary>
    /// Applies the start buff: adds soldiers to a camp of the player, or removes some from an enemy's camp.
    /// </summary>
    public void DoEvent(CTOController.InitBuff buff, int amount)
    {
        if (buff == CTOController.InitBuff.down && IsEnemy)
            AddSoldiers(Math.Max(-amount, 1 - curNum));
        else if (buff == CTOController.InitBuff.up && CampType == EnumCTO.CampType.Blue)
            AddSoldiers(amount);
        else
            return;
        PlayEffect("buff");
    }

    private void AddSoldiers(int soldiers)
    {
        curNum = Math.Clamp(curNum + soldiers, 0, maxNum);
        SetModel();
    }

    /// <summary>
    /// Gives the camp to a new owner and removes the lines along which it sends soldiers. Lines from other camps stay.
    /// </summary>
    private void ChangeOwner(EnumCTO.CampType owner)
    {
        CampType = owner;
        while (lines.Count > 0)
            m_map.StopSending(lines[^1], this);
        SetModel();
        PlayEffect("towerGet");
        m_map.CheckResult();
    }

    private void ConnectToRandomCamp()
    {
        if (m_map.Level == 1)
            return;
        var target = m_map.builds[m_map.Level == 2 ? 1 : m_map.Random.Next(m_map.builds.Count)];
        m_map.AddLine(this, target);
    }

    private float GetInterval((int Count, float Seconds)[] steps)
    {
        var interval = MaxInterval;
        foreach (var (count, seconds) in steps)
            if (count <= curNum)
                interval = Math.Min(interval, seconds);
        return interval;
    }
}
