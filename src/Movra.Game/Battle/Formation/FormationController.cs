namespace Movra.Game;

/// <summary>
/// The team of one side in a battle. This component belongs to the object that represents the side's player.
/// </summary>
public partial class FormationController : XBattleSmartBehaviour, IEnumerable<SceneObject>
{
    private readonly List<JsonTree> m_herosData = [];
    private readonly List<SceneObject?> m_unitsToUpdate = [];
    private readonly HashSet<string> m_dieHeroUIDs = [];
    private readonly List<string> m_dieMainHeroUIDs = [];

    /// <summary>The units from front to back. Destroyed units are removed in the next logic step.</summary>
    public List<SceneObject?> m_heros { get; } = [];

    public int Count => m_heros.Count;

    /// <summary>The number of units, including destroyed ones that are no longer in <see cref="m_heros"/>.</summary>
    public int HeroCount { get; private set; }

    private int Direction => GlobalManager.GetCampAttackDirFactor(Object);

    public List<SceneObject?> GetHeros() => m_heros;

    /// <summary>Returns the properties of the units with which the team started.</summary>
    public List<JsonTree> GetHerosData() => m_herosData;

    public SceneObject? GetHero(int index) => m_heros.ElementAtOrDefault(index);

    public SceneObject? GetHero(string heroID) => FindUnit("id", heroID);

    public SceneObject? GetHeroByUID(string uid) => FindUnit("uid", uid);

    /// <summary>Whether a unit fights on this side.</summary>
    public bool IsMyHero(SceneObject hero) => SceneObjectEx.GetCamp(hero) == SceneObjectEx.GetCamp(Object);

    /// <param name="isSpawnPointFront">Whether the spawn point marks the front of the team; otherwise it marks the
    /// rear.</param>
    public void InitFormation(bool isSpawnPointFront, SceneObject spawnPoint, IEnumerable<SceneObject> units) =>
        InitFormation(GetFrontCellId(Object, isSpawnPointFront, spawnPoint), units);

    public void InitFormation(int frontCellId, IEnumerable<SceneObject> units)
    {
        List<SceneObject> team = [.. units];
        m_heros.Clear();
        m_herosData.Clear();
        m_dieHeroUIDs.Clear();
        m_dieMainHeroUIDs.Clear();
        m_heros.AddRange(team);
        m_herosData.AddRange(team.Select(PropsOf));
        HeroCount = team.Count;
        Lineup(Object, frontCellId, m_heros);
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

    /// <summary>
    /// Replaces the unit at an index. The new unit takes over the old one's position and orientation.
    /// </summary>
    public void __SetHero(int index, SceneObject unit)
    {
        if (m_heros[index] is { IsDestroyed: false } old)
        {
            unit.SetPosition(old.GetPosition());
            unit.SetOrientation(old.GetOrientation());
        }
        m_heros[index] = unit;
    }

    /// <summary>
    /// Whether the side is defeated. Summoned units, captives and artifacts don't keep it alive, but a unit that is
    /// about to revive does.
    /// </summary>
    public bool IsAllDead() => !m_heros.Exists(static unit => CountsAsAlive(unit)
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

    /// <summary>
    /// Returns how many units have died in this battle, including those that have left the team since.
    /// </summary>
    public int GetDeadCount()
    {
        foreach (var unit in this)
            if (unit.IsDead())
                AddDeadHero(unit);
        return m_dieHeroUIDs.Count;
    }

    // Counts the living units directly. Subtracting the deaths from the team's size would give too low a number,
    // because dead units that have left the team would be subtracted twice.
    public int GetCurLivingHeroCount() => m_heros.Count(static unit => !unit.IsNullOrDead());

    public int GetMainHeroDeadCount() => m_dieMainHeroUIDs.Count;

    /// <summary>
    /// Returns the uids of the units whose deaths count as losses. Summoned units and units that are about to revive
    /// don't.
    /// </summary>
    public List<string> GetMainHeroDead() => m_dieMainHeroUIDs;

    public SceneObject? GetFrontHero() => LivingUnits().MaxBy(unit => CellOf(unit).z * Direction);

    public SceneObject? GetRearHero(bool excludeGuard = false) =>
        LivingUnits().Where(unit => !excludeGuard || !PropsOf(unit).GetBool("guardHero"))
            .MinBy(unit => CellOf(unit).z * Direction);

    /// <summary>Returns the cell to which a unit goes when it rejoins its formation.</summary>
    public int FindPositionInFormation(SceneObject unit)
    {
        var grid = GridManager.instance;
        if (GetRearHero(excludeGuard: true) is not { } rear || rear == unit)
            return grid.GetGridID(unit);
        var rowsAhead = PropsOf(rear).GetInt("formation_row") - PropsOf(unit).GetInt("formation_row");
        var x = PropsOf(unit).GetInt("init_x");
        var z = CellOf(rear).z + rowsAhead * GlobalManager.GetCampAttackDirFactor(unit);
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

    /// <summary>
    /// Turns the automatic use of rage skills on or off for the team, and saves the setting for later battles of the
    /// same kind.
    /// </summary>
    public void SetAutoSkill(bool isAuto) =>
        BattleState.SaveAutoBattleSetting(GlobalManager.instance.currentState!.name, SetTeamAutoUseActiveSkill(isAuto));

    /// <summary>
    /// Returns the frontmost unit as "target", and the distance between the outermost units of its row as
    /// "front_x_distance", in columns.
    /// </summary>
    public JsonTree GetWinnerCameraAnimationInfo()
    {
        var front = GetFrontHero();
        var columns = LivingUnits().Select(CellOf).Where(cell => cell.z == CellOf(front!).z)
            .Select(static cell => cell.x).ToList();
        return JsonTree.Create("target", front,
            "front_x_distance", columns.Count == 0 ? 0 : columns.Max() - columns.Min());
    }

    /// <summary>
    /// Plays the team's victory animation with a close-up of the camera, and then calls <paramref name="callback"/>.
    /// </summary>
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
        // Iterates over a copy, because units may join or leave the team during the loop.
        m_unitsToUpdate.AddRange(m_heros);
        foreach (var unit in m_unitsToUpdate)
            Think(unit!);
        m_unitsToUpdate.Clear();
    }

    private static JsonTree PropsOf(SceneObject unit) => unit.GetPropController().m_jsonTree;

    private static XGridPos CellOf(SceneObject unit) => GridManager.instance.GetGridPos(unit.GetPosition());

    /// <summary>
    /// Runs the AI of one unit. Logs exceptions, so that an error in one unit doesn't stop the whole team.
    /// </summary>
    private void Think(SceneObject unit)
    {
        try
        {
            var controllers = unit.Need<XObjectController>();
            controllers.behaviourCtrl!.Think();
            controllers.secondBehaviourCtrl!.Think();
            if (unit.IsDead())
                AddDeadHero(unit);
            controllers.activeSkillCtrl!.CheckAndUseActiveSkill();
        }
        catch (Exception e)
        {
            GlobalManager.LogException(e);
        }
    }

    private IEnumerable<SceneObject> LivingUnits() => this.Where(static unit => !unit.IsDead());

    private SceneObject? FindUnit(string key, string value) =>
        this.FirstOrDefault(unit => PropsOf(unit).GetString(key) == value);

    // Iterates over a copy, because a command may remove a unit from the team.
    private void ForAll(Action<SceneObject> command) => this.ToList().ForEach(command);

    private static bool CountsAsAlive(SceneObject? unit) => !unit.IsNullOrDead()
        || unit != null && unit.GetBehaviorController().currentState is XDeathState { WillReviveOnOwnSide: true };
}
