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

    /// <summary>The name of the soldiers' template in the conquest's template folder.</summary>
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
    public void Init(CityMapMgr map, int campId, JsonTree row)
    {
        var rule = ConfigManager.Table("city_rule");
        m_map = map;
        id = campId;
        curNum = row.GetInt("lv");
        CampType = (EnumCTO.CampType)row.GetInt("belong");
        lineUnlockNum = [.. ReadIntervals("city_line").Select(static step => step.Item1)];
        m_growthIntervals = ReadIntervals("city_up");
        m_sendIntervals = ReadIntervals("city_speed");
        m_intervalFactors = ReadIntervals("line_speed");
        soldiersPerFloor = rule.GetInt("city_lv");
        SetModel();

        (int, float)[] ReadIntervals(string name) =>
        [
            .. rule.GetSubJsonTree(name)!.GetKeys()
                .Select(key => (int.Parse(key, CultureInfo.InvariantCulture), rule.GetFloat($"{name}.{key}"))),
        ];
    }

    public bool IsMax() => curNum >= maxNum;

    public bool HasFreeLine() => lines.Count < maxLine;

    /// <summary>Whether the camp sends soldiers to another camp.</summary>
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

    /// <summary>Returns the line for the next soldier. The camp's lines take turns.</summary>
    public LineInfo GetCurPath() => lines[curLineIndex = curLineIndex + 1 >= lines.Count ? 0 : curLineIndex + 1];

    /// <summary>Returns the interval at which the camp gains soldiers, in seconds.</summary>
    public float GetUpSpeed() => GetInterval(m_growthIntervals);

    /// <summary>Returns the interval at which the camp sends soldiers, in seconds.</summary>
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
        var isPlayersSoldier = soldier.campType == EnumCTO.CampType.Blue;
        if (isPlayersSoldier)
            EnumCTO.PlaySound("enterTower");
        if (curNum > 0)
            return;
        ChangeOwner(soldier.campType);
        if (isPlayersSoldier)
            EnumCTO.PlaySound("occupied");
    }

    /// <summary>
    /// Applies the start buff if it affects this camp: the player's camps gain soldiers, or enemy camps lose soldiers
    /// but keep at least one.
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

    private float GetInterval((int Count, float Seconds)[] intervals)
    {
        var interval = MaxInterval;
        foreach (var (count, seconds) in intervals)
            if (count <= curNum)
                interval = Math.Min(interval, seconds);
        return interval;
    }
}
