using System.Runtime.CompilerServices;

namespace Movra.Game;

/// <summary>Runs the steps of a battle for its units, effects and attacks.</summary>
public partial class BattleMgr : XSmartBehaviour
{
    private readonly List<BattleComponents> m_components = [];

    public static BattleMgr instance { get; private set; } = null!;

    public BattleUserInputMgr battleUserInputMgr { get; } = new();

    /// <summary>Whether the battle is calculated without being shown.</summary>
    public bool isNoGraphics { get; private set; }

    public void SetIsNoGraphics(bool flag) => isNoGraphics = flag;

    /// <summary>
    /// Runs one step of the battle. Objects created during the step are updated from the next step on.
    /// </summary>
    public void BattleMainUpdate()
    {
        CollectComponents();
        var seconds = BattleTimeMgr.instance.deltaTime;
        var isLogicStep = BattleTimeMgr.instance.frameCount % BattleTimeMgr.loginFrameRate == 0;
        RunPhase(isLogicStep ? BattlePhase.LogicUpdate : BattlePhase.Update, static part => part.ManualUpdate());
        PhysicsWorld.Current.StepManual(seconds);
        TweenRunner.Current.StepManual(seconds);
        RunCalls(atEnd: false);
        RunPhase(isLogicStep ? BattlePhase.LateLogicUpdate : BattlePhase.LateUpdate, static part =>
            part.ManualLateUpdate());
        TweenRunner.Current.StepManualLate();
        RunCalls(atEnd: true);
    }

    /// <summary>Adds the components of a unit to those that are updated in the current step.</summary>
    public void GetHeroXBattleSmartBehaviours(SceneObject unit)
    {
        if (unit.GetComponent<XUnitHolder>() is { } holder)
            m_components.Add(holder.UpdatedComponents);
    }

    public void Clear() => m_components.Clear();

    public void MainlineBattle(
        JsonTree playerData, JsonTree team, int pkType, string levelID, JsonTree levelCfg, JsonTree? guardHeroEffect,
        XEventHandler? onOver) => MainlineBattleMgr.instance.StartBattle(JsonTree.Create(
            "a_player_data", playerData, "team", team, "pk_type", pkType, "level_id", levelID, "level_cfg", levelCfg,
            "guard_hero_effect", guardHeroEffect, "on_over", onOver));

    /// <summary>
    /// Returns the portrait of a side's lord, or of the strongest monster if the side is a wave of monsters.
    /// </summary>
    public string GetPlayerHead(SceneObject side)
    {
        var store = side.GetPropController();
        if (store.ContainsKey("wave_monster_factor"))
            return GetStrongestUnit(side)?.GetString("icon") ?? "";
        return GlobalManager.main_actor?.FindMainActorController() is { } lord && lord.uid == store.GetString("uid")
            ? lord.lordAvatar
            : MainActorController.GetHeadSpriteName2(store.GetString("head"));
    }

    /// <summary>Returns the name, not the portrait, of the strongest unit on a side.</summary>
    public string GetMainlineBPlayerHead(SceneObject side) => GetStrongestUnit(side)?.GetString("name") ?? "";

    /// <summary>Returns the properties of the unit with the most power, or null if no unit has any power.</summary>
    public static JsonTree? GetBestPowerMonster(IEnumerable<SceneObject?> units) =>
        FindStrongest(units.Where(static unit => unit != null)
            .Select(static unit => unit!.GetPropController().m_jsonTree));

    protected override void OnCreated() => instance = this;

    // Uses the properties kept by the formation, because they remain after the units have been removed.
    private static JsonTree? GetStrongestUnit(SceneObject side) =>
        FindStrongest(side.GetFormationController().GetHerosData());

    private static JsonTree? FindStrongest(IEnumerable<JsonTree> units) =>
        units.Where(static ps => HeroController.GetHeroSword(ps) > 0)
            .MaxBy(static ps => HeroController.GetHeroSword(ps));

    private void CollectComponents()
    {
        var battle = GlobalManager.instance.currentBattleState!;
        Clear();
        Add(GlobalManager.instance.battleEventService);
        Add(CombatFreezeManager.instance);
        Add(battle.aPlayerFormation);
        Add(battle.bPlayerFormation);
        AddUnits(battle.aPlayerFormation);
        AddUnits(battle.bPlayerFormation);
        var effects = FxBuilder.instance.GetAllFxEffects();
        for (var i = 0; i < effects.Count; i++)
            Add(effects[i]);
        Add(AttackMgr.instance);
    }

    private void AddUnits(FormationController? formation)
    {
        if (formation == null)
            return;
        foreach (var unit in formation.GetHeros())
            if (unit != null)
                GetHeroXBattleSmartBehaviours(unit);
    }

    private void Add(XBattleSmartBehaviour? component)
    {
        if (component == null)
            return;
        // Starts the component if it is new, because the engine would only start it in the next frame.
        if (component.IsRunning)
            component.Start();
        m_components.Add(component.UpdatedComponents);
    }

    // Loops by index, because the list is cleared if the player leaves the battle during a step.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void RunPhase(BattlePhase phase, Action<XBattleSmartBehaviour> update)
    {
        for (var i = 0; i < m_components.Count; i++)
            foreach (var part in m_components[i].ForPhase(phase))
                if (part.IsRunning && m_components.Count > 0)
                    update(part);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void RunCalls(bool atEnd)
    {
        for (var i = 0; i < m_components.Count; i++)
        {
            foreach (var part in m_components[i].All)
            {
                if (!part.HasPendingCalls(atEnd) || !part.IsRunning || m_components.Count == 0)
                    continue;
                if (atEnd)
                    part.ManualCallOnTheFrameEnd();
                else
                    part.ManualStartStepRoutine();
            }
        }
    }
}
