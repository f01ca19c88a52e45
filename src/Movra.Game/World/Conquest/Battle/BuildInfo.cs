namespace Movra.Game;

/// <summary>A camp: its tower grows while it has no line, and sends soldiers along those that it has.</summary>
public sealed partial class BuildInfo : Component
{
    public const float Radius = 1.25f;

    private const float MaxInterval = 10;
    private const float DecisionInterval = 1.5f;

    private (int Count, float Seconds)[] addTime = [];
    private (int Count, float Seconds)[] citySpeed = [];
    private (int Lines, float Factor)[] lineSpeed = [];
    private CityMapMgr m_map = null!;
    private int floorSc;
    private int curLineIndex = -1;
    private float lastAddTime;
    private float lastOutTime;
    private float lastAiTime = 4;

    public int maxNum { get; set; } = 30;

    public EnumCTO.SoldierType soldierType { get; set; }

    /// <summary>The path of the soldier's template.</summary>
    public string soldierPre { get; set; } = "";

    public int id { get; private set; }

    public int curNum { get; private set; }

    public EnumCTO.CampType CampType { get; private set; }

    /// <summary>The soldiers needed for the first line, the second, ...</summary>
    public int[] lineUnlockNum { get; private set; } = [];

    public int maxLine { get; private set; }

    /// <summary>Those along which it sends.</summary>
    public List<LineInfo> lines { get; } = [];

    public Vector3 Position => Transform.Position;

    private bool IsEnemy => CampType > EnumCTO.CampType.Blue;

    /// <param name="row">The camp's row of its level.</param>
    public void Init(CityMapMgr map, int number, JsonTree row)
    {
        var rule = ConfigManager.Table("city_rule");
        m_map = map;
        id = number;
        curNum = row.GetInt("lv");
        CampType = (EnumCTO.CampType)row.GetInt("belong");
        lineUnlockNum = [.. Steps("city_line").Select(static step => step.Item1)];
        addTime = Steps("city_up");
        citySpeed = Steps("city_speed");
        lineSpeed = Steps("line_speed");
        floorSc = rule.GetInt("city_lv");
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

    /// <summary>The lines take turns.</summary>
    public LineInfo GetCurPath() => lines[curLineIndex = curLineIndex + 1 >= lines.Count ? 0 : curLineIndex + 1];

    public float GetUpSpeed() => Interval(addTime);

    public float GetOutSpeed()
    {
        foreach (var (count, factor) in lineSpeed)
            if (count == lines.Count)
                return Interval(citySpeed) * factor;
        return Interval(citySpeed);
    }

    /// <param name="now">The seconds that the level has been played.</param>
    public void Step(float now)
    {
        if (CampType == EnumCTO.CampType.White)
            return;
        if (now - lastAddTime >= GetUpSpeed())
        {
            lastAddTime = now;
            if (lines.Count == 0)
                Add(1);
        }
        if (now - lastOutTime >= GetOutSpeed())
        {
            lastOutTime = now;
            if (lines.Count > 0)
                m_map.CreateSoldier(this);
        }
        if (IsEnemy && now - lastAiTime >= DecisionInterval)
        {
            lastAiTime = now;
            if (m_map.Random.Next(9) < 7)
                AI();
        }
    }

    public void EnterSoldier(SoldierInfo soldier)
    {
        if (soldier.campType == CampType)
        {
            Add(soldier.defBuild);
            return;
        }
        Add(-soldier.atkBuild);
        var isOwn = soldier.campType == EnumCTO.CampType.Blue;
        if (isOwn)
            EnumCTO.PlaySound("enterTower");
        if (curNum > 0)
            return;
        PassTo(soldier.campType);
        if (isOwn)
            EnumCTO.PlaySound("occupied");
    }

    /// <summary>Applies the start buff.</summary>
    public void DoEvent(CTOController.InitBuff buff, int amount)
    {
        if (buff == CTOController.InitBuff.down && IsEnemy)
            Add(Math.Max(-amount, 1 - curNum));
        else if (buff == CTOController.InitBuff.up && CampType == EnumCTO.CampType.Blue)
            Add(amount);
        else
            return;
        Burst("buff");
    }

    private void Add(int soldiers)
    {
        curNum = Math.Clamp(curNum + soldiers, 0, maxNum);
        SetModel();
    }

    /// <summary>A taken camp stops sending; what others send into it goes on.</summary>
    private void PassTo(EnumCTO.CampType owner)
    {
        CampType = owner;
        while (lines.Count > 0)
            m_map.Withdraw(lines[^1], this);
        SetModel();
        Burst("towerGet");
        m_map.CheckResult();
    }

    private void AI()
    {
        if (m_map.Level == 1)
            return;
        var target = m_map.builds[m_map.Level == 2 ? 1 : m_map.Random.Next(m_map.builds.Count)];
        m_map.AddLine(this, target);
    }

    private float Interval((int Count, float Seconds)[] steps)
    {
        var interval = MaxInterval;
        foreach (var (count, seconds) in steps)
            if (count <= curNum)
                interval = Math.Min(interval, seconds);
        return interval;
    }
}
