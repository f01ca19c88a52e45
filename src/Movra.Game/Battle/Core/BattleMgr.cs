using System.Runtime.CompilerServices;

namespace Movra.Game;

/// <summary>Runs the steps of a battle for its units, effects and attacks.</summary>
public partial class BattleMgr : XSmartBehaviour
{
    private readonly List<BattleComponents> m_parts = [];

    public static BattleMgr instance { get; private set; } = null!;

    public BattleUserInputMgr battleUserInputMgr { get; } = new();

    /// <summary>Whether the battle is calculated without being shown.</summary>
    public bool isNoGraphics { get; private set; }

    public void SetIsNoGraphics(bool flag) => isNoGraphics = flag;

    /// <summary>
    /// Runs one step in several phases. Objects created during the step take part from the next one on.
    /// </summary>
    public void BattleMainUpdate()
    {
        CollectParts();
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

    /// <summary>Adds the components of a unit to the current step.</summary>
    public void GetHeroXBattleSmartBehaviours(SceneObject unit)
    {
        if (unit.GetComponent<XUnitHolder>() is { } holder)
            m_parts.Add(holder.UpdatedComponents);
    }

    public void Clear() => m_parts.Clear();

    public void MainlineBattle(
        JsonTree playerData, JsonTree team, int pkType, string levelID, JsonTree levelCfg, JsonTree? guardHeroEffect,
        XEventHandler? onOver) => MainlineBattleMgr.instance.StartBattle(JsonTree.Create(
            "a_player_data", playerData, "team", team, "pk_type", pkType, "level_id", levelID, "level_cfg", levelCfg,
            "guard_hero_effect", guardHeroEffect, "on_over", onOver));

    /// <summary>
    /// Returns the portrait of a side's lord. For a wave of monsters, returns that of the strongest one.
    /// </summary>
    public string GetPlayerHead(SceneObject side)
    {
        var store = side.GetPropController();
        if (store.ContainsKey("wave_monster_factor"))
            return StrongestOf(side)?.GetString("icon") ?? "";
        return GlobalManager.main_actor?.FindMainActorController() is { } lord && lord.uid == store.GetString("uid")
            ? lord.lordAvatar
            : MainActorController.GetHeadSpriteName2(store.GetString("head"));
    }

    /// <summary>Returns the name, not the portrait, of the strongest unit on a side.</summary>
    public string GetMainlineBPlayerHead(SceneObject side) => StrongestOf(side)?.GetString("name") ?? "";

    /// <summary>Returns the properties of the most powerful unit, or null if no unit has any power.</summary>
    public static JsonTree? GetBestPowerMonster(IEnumerable<SceneObject?> units) =>
        Strongest(units.Where(static unit => unit != null).Select(static unit => unit!.GetPropController().m_jsonTree));

    protected override void OnCreated() => instance = this;

    // Uses the stored properties, which remain after the units have died and been removed.
    private static JsonTree? StrongestOf(SceneObject side) => Strongest(side.GetFormationController().GetHerosData());

    private static JsonTree? Strongest(IEnumerable<JsonTree> units) =>
        units.Where(static ps => HeroController.GetHeroSword(ps) > 0)
            .MaxBy(static ps => HeroController.GetHeroSword(ps));

    private void CollectParts()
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

    private void Add(XBattleSmartBehaviour? part)
    {
        if (part == null)
            return;
        // Starts a component that was created after the last frame and hasn't been started yet.
        if (part.IsRunning)
            part.Start();
        m_parts.Add(part.UpdatedComponents);
    }

    // Loops by index, because leaving the battle during a step clears the list.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void RunPhase(BattlePhase phase, Action<XBattleSmartBehaviour> update)
    {
        for (var i = 0; i < m_parts.Count; i++)
            foreach (var part in m_parts[i].ForPhase(phase))
                if (part.IsRunning && m_parts.Count > 0)
                    update(part);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void RunCalls(bool atEnd)
    {
        for (var i = 0; i < m_parts.Count; i++)
        {
            foreach (var part in m_parts[i].All)
            {
                if (!part.HasPendingCalls(atEnd) || !part.IsRunning || m_parts.Count == 0)
                    continue;
                if (atEnd)
                    part.ManualCallOnTheFrameEnd();
                else
                    part.ManualStartStepRoutine();
            }
        }
    }
}
