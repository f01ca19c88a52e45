namespace Movra.Game;

/// <summary>The team of one side of a battle. It sits on the side's actor.</summary>
public partial class FormationController : XBattleSmartBehaviour, IEnumerable<SceneObject>
{
    private readonly List<JsonTree> m_herosData = [];
    private readonly List<SceneObject?> m_thinking = [];
    private readonly HashSet<string> m_dieHeroUIDs = [];
    private readonly List<string> m_dieMainHeroUIDs = [];

    /// <summary>The units from front to back. Those that are gone leave at the next logic step.</summary>
    public List<SceneObject?> m_heros { get; } = [];

    public int Count => m_heros.Count;

    public int HeroCount { get; private set; }

    private int Direction => GlobalManager.GetCampAttackDirFactor(Object);

    public List<SceneObject?> GetHeros() => m_heros;

    /// <summary>The properties of those who were lined up.</summary>
    public List<JsonTree> GetHerosData() => m_herosData;

    public SceneObject? GetHero(int index) => m_heros.ElementAtOrDefault(index);

    public SceneObject? GetHero(string heroID) => Find("id", heroID);

    public SceneObject? GetHeroByUID(string uid) => Find("uid", uid);

    /// <summary>Whether a unit fights on this side.</summary>
    public bool IsMyHero(SceneObject hero) => SceneObjectEx.CampOf(hero) == SceneObjectEx.CampOf(Object);

    /// <param name="isHead">The spawn point marks the front of the team instead of its rear.</param>
    public void InitFormation(bool isHead, SceneObject spawnPoint, IEnumerable<SceneObject> units) =>
        InitFormation(HeadGrid(Object, isHead, spawnPoint), units);

    public void InitFormation(int headGrid, IEnumerable<SceneObject> units)
    {
        List<SceneObject> team = [.. units];
        m_heros.Clear();
        m_herosData.Clear();
        m_dieHeroUIDs.Clear();
        m_dieMainHeroUIDs.Clear();
        m_heros.AddRange(team);
        m_herosData.AddRange(team.Select(PropsOf));
        HeroCount = team.Count;
        Lineup(Object, headGrid, m_heros);
    }

    public void AddHero(SceneObject unit)
    {
        m_heros.Add(unit);
        HeroCount++;
        SortHeros(m_heros);
    }

    public void RemoveHero(SceneObject unit)
    {
        if (!m_heros.Remove(unit))
            return;
        HeroCount--;
        SortHeros(m_heros);
    }

    public void ClearHeros() => m_heros.Clear();

    /// <summary>Puts a unit in the place of another.</summary>
    public void __SetHero(int index, SceneObject unit)
    {
        if (m_heros[index] is { IsDestroyed: false } old)
        {
            unit.SetPosition(old.GetPosition());
            unit.SetOrientation(old.GetOrientation());
        }
        m_heros[index] = unit;
    }

    /// <summary>Summoned units, captives and artifacts don't keep a side alive; who is about to rise does.</summary>
    public bool IsAllDead() => !m_heros.Exists(static unit => GoesOn(unit)
        && !unit!.IsSummonMonster() && !unit!.IsCaptive() && PropsOf(unit!).GetString("type") != "artifact");

    public void AddDeadHero(SceneObject unit)
    {
        var uid = PropsOf(unit).GetString("uid");
        m_dieHeroUIDs.Add(uid);
        if (!unit.IsSummonMonster()
            && unit.GetBehaviorController().currentState is not XDeathState { isWaitForReborn: true }
            && !m_dieMainHeroUIDs.Contains(uid))
            m_dieMainHeroUIDs.Add(uid);
    }

    /// <summary>All who have ever died, also those who have left the team since.</summary>
    public int GetDeadCount()
    {
        foreach (var unit in this)
            if (unit.IsDead())
                AddDeadHero(unit);
        return m_dieHeroUIDs.Count;
    }

    // Counted, not worked out: a fallen unit that has left the team would be missing twice.
    public int GetCurLivingHeroCount() => m_heros.Count(static unit => !unit.IsNullOrDead());

    public int GetMainHeroDeadCount() => m_dieMainHeroUIDs.Count;

    /// <summary>The uids of those who count as losses.</summary>
    public List<string> GetMainHeroDead() => m_dieMainHeroUIDs;

    public SceneObject? GetFrontHero() => Living().MaxBy(unit => CellOf(unit).z * Direction);

    public SceneObject? GetRearHero(bool excludeGuard = false) =>
        Living().Where(unit => !excludeGuard || !PropsOf(unit).GetBool("guardHero"))
            .MinBy(unit => CellOf(unit).z * Direction);

    /// <summary>The cell for a unit that comes back to its team.</summary>
    public int FindPositionInFormation(SceneObject unit)
    {
        var grid = GridManager.instance;
        if (GetRearHero(excludeGuard: true) is not { } rear || rear == unit)
            return grid.GetGridID(unit);
        var ahead = PropsOf(rear).GetInt("formation_row") - PropsOf(unit).GetInt("formation_row");
        var x = PropsOf(unit).GetInt("init_x");
        var z = CellOf(rear).z + ahead * GlobalManager.GetCampAttackDirFactor(unit);
        return grid.GetGridInfo(x, z)?.CanComeIn(unit) != false
            ? GridManagerBase.ComposeGridID(x, z)
            : grid.FindEmptyGridNearby(unit, x, z, false, false);
    }

    public float GetFormationMidZ()
    {
        var rows = this.Select(static unit => unit.GetPosition().Z).ToList();
        return rows.Count == 0 ? GlobalManager.instance.GetMidLineOrigin().Z : (rows.Min() + rows.Max()) / 2;
    }

    public void Move(Vector3 direction, float distance) =>
        ForAll(unit => unit.GetBehaviorController().MoveTo(unit.GetPosition() + direction * distance, false, null));

    public void GotoState(string name, JsonTree? cfg = null) =>
        ForAll(unit => unit.GetBehaviorController().GotoState(name, cfg ?? new JsonTree()));

    public void SkillBehaviourGotoState(string name, JsonTree? cfg = null) =>
        ForAll(unit => unit.GetComponent<SkillBehaviorController>()?.GotoState(name, cfg ?? new JsonTree()));

    public void StartStateSkillObj() => ForAll(static unit => unit.GetCombatController().StartStateSkill());

    public bool SetTeamAutoUseActiveSkill(bool isAuto)
    {
        ForAll(unit => unit.GetBehaviorController().SetAutoUseActiveSkill(isAuto));
        return isAuto;
    }

    public bool IsTeamAutoUseActiveSkill() =>
        this.All(static unit => unit.GetBehaviorController().isAutoUseActiveSkill);

    /// <summary>As <see cref="SetTeamAutoUseActiveSkill"/>, also for later battles of this kind.</summary>
    public void SetAutoSkill(bool isAuto) =>
        BattleState.SaveAutoBattleSetting(GlobalManager.instance.currentState!.name, SetTeamAutoUseActiveSkill(isAuto));

    /// <summary>The unit in front as "target", and how many columns its row is wide as "front_x_distance".</summary>
    public JsonTree GetWinnerCameraAnimationInfo()
    {
        var front = GetFrontHero();
        var columns = Living().Select(CellOf).Where(cell => cell.z == CellOf(front!).z)
            .Select(static cell => cell.x).ToList();
        return JsonTree.Create("target", front,
            "front_x_distance", columns.Count == 0 ? 0 : columns.Max() - columns.Min());
    }

    /// <summary>The team cheers and the camera comes close; then it calls back.</summary>
    public void PlayWinAnimation(CsCallbackFunc callback)
    {
        var isPlayer = Object == GlobalManager.instance.currentBattleState!.aPlayer;
        UIMgr.instance.PlaySound(isPlayer ? "sound/ui_battle_win" : "sound/ui_battle_lose", "Voice_Sound2");
        ForAll(static unit =>
            unit.GetBehaviorController().GotoState(unit.IsDeadOrSleeping() ? "CombatOver" : "Happy", new JsonTree()));
        var closeup = GetWinnerCameraAnimationInfo();
        var target = closeup.GetSceneObject("target");
        if (target != null)
            GlobalManager.instance.playbackRecorder.RecordCamera("Closeup",
                JsonTree.Create("target", target, "can_transfer", false));
        if (target == null || BattleMgr.instance.isNoGraphics)
        {
            callback(XEvent.Empty);
            return;
        }
        closeup.SetBool("can_transfer", false);
        closeup.SetEventCallback("on_complete", callback);
        GlobalManager.cameraController.GotoState("Closeup", closeup);
    }

    public IEnumerator<SceneObject> GetEnumerator()
    {
        foreach (var unit in m_heros)
            if (unit != null)
                yield return unit;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected override void OnLogicFrameUpdate()
    {
        m_heros.RemoveAll(static unit => unit == null);
        if (GlobalManager.instance.isPlayback)
            return;
        // Units come and go while the team thinks.
        m_thinking.AddRange(m_heros);
        foreach (var unit in m_thinking)
            Think(unit!);
        m_thinking.Clear();
    }

    private static JsonTree PropsOf(SceneObject unit) => unit.GetPropController().m_jsonTree;

    private static XGridPos CellOf(SceneObject unit) => GridManager.instance.GetGridPos(unit.GetPosition());

    /// <summary>A fault of one unit must not stop its whole team.</summary>
    private void Think(SceneObject unit)
    {
        try
        {
            var parts = unit.Need<XObjectController>();
            parts.behaviourCtrl!.Think();
            parts.secondBehaviourCtrl!.Think();
            if (unit.IsDead())
                AddDeadHero(unit);
            parts.activeSkillCtrl!.CheckAndUseActiveSkill();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    private IEnumerable<SceneObject> Living() => this.Where(static unit => !unit.IsDead());

    private SceneObject? Find(string key, string value) =>
        this.FirstOrDefault(unit => PropsOf(unit).GetString(key) == value);

    // Over a copy: a command may take a unit out of the team.
    private void ForAll(Action<SceneObject> command) => this.ToList().ForEach(command);

    private static bool GoesOn(SceneObject? unit) => !unit.IsNullOrDead()
        || unit != null && unit.GetBehaviorController().currentState is XDeathState { WillRise: true };
}
