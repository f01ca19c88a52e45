namespace Movra.Game;

/// <summary>
/// A camp of the conquest. It gains soldiers while it has no line, and otherwise sends soldiers along its lines.
/// </summary>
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

    /// <summary>The numbers of soldiers at which the camp gets its first line, its second line, and so on.</summary>
    public int[] lineUnlockNum { get; private set; } = [];

    public int maxLine { get; private set; }

    /// <summary>The lines along which the camp sends soldiers.</summary>
    public List<LineInfo> lines { get; } = [];

    public Vector3 Position => Transform.Position;

    private bool IsEnemy => CampType > EnumCTO.CampType.Blue;

    /// <param name="row">The camp's row in the level's table.</param>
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

    /// <summary>Returns the line for the next soldier. The camp uses its lines in turn.</summary>
    public LineInfo GetCurPath() => lines[curLineIndex = curLineIndex + 1 >= lines.Count ? 0 : curLineIndex + 1];

    public float GetUpSpeed() => GetInterval(addTime);

    public float GetOutSpeed()
    {
        foreach (var (count, factor) in lineSpeed)
            if (count == lines.Count)
                return GetInterval(citySpeed) * factor;
        return GetInterval(citySpeed);
    }

    /// <param name="now">How long the level has been played, in seconds.</param>
    public void Step(float now)
    {
        if (CampType == EnumCTO.CampType.White)
            return;
        if (now - lastAddTime >= GetUpSpeed())
        {
            lastAddTime = now;
            if (lines.Count == 0)
                AddSoldiers(1);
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

    /// <summary>Applies the start buff to the camp, if it is meant for the camp's side.</summary>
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
    /// Gives the camp to a new owner and removes the lines along which it sends. Lines from other camps stay.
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

    private void AI()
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
