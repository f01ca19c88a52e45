namespace Movra.Game;

/// <summary>
/// The battle of a conquest level, with its camps, the lines between them and the soldiers on the lines.
/// </summary>
public sealed partial class CityMapMgr : XSmartBehaviour
{
    private const string TemplateFolder = "CityTakeOver/prefab/";
    private const float CameraFlightSeconds = 1;

    private static CityMapMgr? s_instance;

    private readonly Dictionary<string, LineInfo> lineDic = [];
    private readonly List<SoldierInfo> m_soldiers = [];
    private readonly int[] m_strengths = new int[EnumCTO.colorArr.Count];
    private SceneObject m_lines = null!;
    private SceneObject m_army = null!;
    private bool m_awaitsStart;
    private float m_playedSeconds;

    public enum STATE
    {
        Playing = 0,
        Pasue = 1,
        End = 2,
    }

    /// <summary>The battle of the loaded scene; null outside the conquest.</summary>
    public static CityMapMgr? Instance => s_instance != null ? s_instance : null;

    [NotInTemplate]
    public STATE State { get; set; } = STATE.Pasue;

    /// <summary>Whether the battle waits for a new player to draw his first line.</summary>
    [NotInTemplate]
    public bool guiding { get; set; }

    /// <summary>The source of random numbers for the enemy's decisions and the start buff.</summary>
    [NotInTemplate]
    public Random Random { get; set; } = GlobalManager.random;

    public int Level { get; private set; }

    /// <summary>The camps, in the order of their rows in the table "city_level".</summary>
    public List<BuildInfo> builds { get; } = [];

    public Camera camera { get; private set; } = null!;

    private static CTOController ctoCrl => GlobalManager.main_actor!.GetCTOController();

    /// <summary>Prepares the current level: resets the battle and places the level's camps on the island.</summary>
    public void InitBuild(SceneObject island)
    {
        State = STATE.Pasue;
        Level = ctoCrl.CurLevel;
        m_playedSeconds = 0;
        m_awaitsStart = true;
        guiding = Level == 1;
        camera = Object.Need("MainCamera").Need<Camera>();
        camera.Transform.Position = Object.Need("cameraFrom").GetPosition();
        (m_lines, m_army) = (new SceneObject("lines", island), new SceneObject("army", island));
        builds.Clear();
        lineDic.Clear();
        m_soldiers.Clear();
        var parent = island.Need("builds");
        foreach (var (key, row) in ConfigManager.GetConfig("city_level", Level)!.SubTrees())
        {
            var tower = CreateFromTemplate($"Tower_{row.GetInt("type")}", parent);
            (tower.Name, tower.Transform.LocalPosition) = (key, parent.Need("T_" + key).Transform.LocalPosition);
            builds.Add(tower.Need<BuildInfo>());
            builds[^1].Init(this, int.Parse(key, CultureInfo.InvariantCulture), row);
        }
    }

    /// <summary>
    /// Makes a camp send soldiers to another. Returns false if it already does, has its maximum number of lines, or a
    /// third camp is in the way.
    /// </summary>
    public bool AddLine(BuildInfo from, BuildInfo to)
    {
        if (from == to || !from.HasFreeLine() || from.HasConnect(to) || IsBlocked(from, to.Position, to))
            return false;
        var key = LineInfo.KeyOf(from, to);
        if (!lineDic.TryGetValue(key, out var line))
            lineDic[key] = line = CreateFromTemplate("Line", m_lines).Need<LineInfo>();
        line.LineData(from, to);
        return true;
    }

    /// <summary>
    /// Stops a camp from sending soldiers along a line. The line stays if the camp at its other end still uses it.
    /// </summary>
    public void StopSending(LineInfo line, BuildInfo camp)
    {
        camp.RemoveConnect(line);
        var other = line.OtherBuild(camp);
        if (other.HasConnect(camp))
        {
            line.LineData(other, camp);
            return;
        }
        lineDic.Remove(line.Key);
        Destroy(line.Object);
    }

    /// <summary>Whether a camp other than the target stands between a camp and a point.</summary>
    public bool IsBlocked(BuildInfo from, Vector3 point, BuildInfo? target)
    {
        var direction = point - from.Position;
        foreach (var camp in builds)
        {
            var offset = camp.Position - from.Position;
            var fraction =
                Math.Clamp(Vector3.Dot(offset, direction) / Math.Max(direction.LengthSquared(), 0.01f), 0, 1);
            if (camp != from && camp != target && Vector3.Distance(offset, direction * fraction) < BuildInfo.Radius)
                return true;
        }
        return false;
    }

    public void CreateSoldier(BuildInfo camp)
    {
        m_soldiers.Add(CreateFromTemplate(camp.soldierPre, m_army).Need<SoldierInfo>());
        m_soldiers[^1].SetInfo(camp.GetCurPath(), camp);
    }

    /// <summary>Ends the level if the player holds all camps or none.</summary>
    public void CheckResult()
    {
        var playerCampCount = builds.Count(static camp => camp.CampType == EnumCTO.CampType.Blue);
        if (State != STATE.End && (playerCampCount == 0 || playerCampCount == builds.Count))
            ctoCrl.ReqLevelPass(Level, playerCampCount > 0);
    }

    /// <summary>Ends the level at once as a victory.</summary>
    public void AutoWin() => ctoCrl.ReqLevelPass(Level, true);

    /// <summary>Ends the level at once as a defeat.</summary>
    public void AutoFail() => ctoCrl.ReqLevelPass(Level, false);

    /// <summary>
    /// Returns how many soldiers each side has in its camps, indexed by <see cref="EnumCTO.CampType"/>. Index 0 is the
    /// total of all sides. The next call overwrites the array.
    /// </summary>
    public int[] GetCampLv()
    {
        Array.Clear(m_strengths);
        foreach (var camp in builds)
            if (camp.CampType != EnumCTO.CampType.White)
            {
                m_strengths[0] += camp.curNum;
                m_strengths[(int)camp.CampType] += camp.curNum;
            }
        return m_strengths;
    }

    /// <summary>Switches between the sea and a black background.</summary>
    public void AdBg()
    {
        foreach (var ground in Object.Need("Bg").Children)
            ground.SetActive(!ground.ActiveSelf);
    }

    /// <summary>Pauses the battle. The returned action resumes it, or does nothing if the battle has ended.</summary>
    public Action PauseBattle()
    {
        if (State != STATE.Playing)
            return static () => { };
        State = STATE.Pasue;
        return () => State = State == STATE.Pasue ? STATE.Playing : State;
    }

    /// <summary>Advances the camps and soldiers by the given time.</summary>
    public void Step(float seconds)
    {
        m_playedSeconds += seconds;
        foreach (var camp in builds)
            camp.Step(m_playedSeconds);
        for (var i = 0; i < m_soldiers.Count && State == STATE.Playing; i++)
        {
            var soldier = m_soldiers[i];
            for (var j = i + 1; j < m_soldiers.Count; j++)
                soldier.TryFight(m_soldiers[j]);
            if (soldier.Step(seconds))
                continue;
            Destroy(soldier.Object);
            m_soldiers.RemoveAt(i--);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        s_instance = this;
        GlobalManager.main_actor?.GetEventController()!.SetEventListener(CommonEventName.LoadingCloudEnd, this,
            _ => MoveCameraIn());
        GlobalManager.instance?.eventService.SetEventListener(CommonEventName.CTORandomEvent, this,
            _ => builds.ForEach(static camp => camp.DoEvent(ctoCrl.initBuff, ctoCrl.buffNum)));
    }

    protected override void OnRenderFrameUpdate()
    {
        if (State != STATE.Playing)
        {
            EndDrag();
            return;
        }
        HandlePointer();
        if (!guiding && GameHost.Current.Application.IsVisible)
            Step(Time.Delta);
    }

    private static SceneObject CreateFromTemplate(string template, SceneObject parent) =>
        ResourceManager.Load<Template>(TemplateFolder + template)!.Instantiate(parent);

    private void MoveCameraIn()
    {
        if (!m_awaitsStart)
            return;
        m_awaitsStart = false;
        Tween.Position(camera.Object, Object.Need("cameraTo").GetPosition(), CameraFlightSeconds).Ease(Easing.EaseOut)
            .Then(StartBattle);
    }

    private void StartBattle()
    {
        UICTO.Show();
        if (ctoCrl.initBuff == CTOController.InitBuff.normal)
            State = STATE.Playing;
        else
        {
            ctoCrl.buffNum = Random.Next(1, 7);
            GlobalManager.instance.eventService.FireEvent(CommonEventName.CTORandomEventAni, JsonTree.Empty);
        }
        GlobalManager.instance.guideMgr.TriggerGuide("EnterBattle", $"{Level}");
    }
}
