namespace Movra.Game;

/// <summary>Runs the steps of a battle over all that takes part in it.</summary>
public partial class BattleMgr : XSmartBehaviour
{
    private readonly List<Part> m_parts = [];

    // Most of them do nothing by themselves in most phases.
    private readonly List<Part> m_updated = [];
    private readonly List<Part> m_updatedLate = [];

    public static BattleMgr instance { get; private set; } = null!;

    public BattleUserInputMgr battleUserInputMgr { get; } = new();

    /// <summary>True while a battle is computed without being shown.</summary>
    public bool isNoGraphics { get; private set; }

    public void SetIsNoGraphics(bool flag) => isNoGraphics = flag;

    /// <summary>One step, phase by phase. What is made in it takes part from the next one on.</summary>
    public void BattleMainUpdate()
    {
        Collect();
        var seconds = BattleTimeMgr.instance.deltaTime;
        Run(m_updated, static part => part.ManualUpdate());
        PhysicsWorld.Current.StepManual(seconds);
        TweenRunner.Current.StepManual(seconds);
        Run(m_parts, static part => part.ManualStartStepRoutine());
        Run(m_updatedLate, static part => part.ManualLateUpdate());
        TweenRunner.Current.StepManualLate();
        Run(m_parts, static part => part.ManualCallOnTheFrameEnd());
    }

    /// <summary>Lets the components of a unit take part in this step.</summary>
    public void GetHeroXBattleSmartBehaviours(SceneObject unit)
    {
        if (unit.GetComponent<XUnitHolder>() is { } holder)
            foreach (var part in holder.stepped)
                Add(part);
    }

    public void Clear()
    {
        m_parts.Clear();
        m_updated.Clear();
        m_updatedLate.Clear();
    }

    public void MainlineBattle(
        JsonTree playerData, JsonTree team, int pkType, string levelID, JsonTree levelCfg, JsonTree? guardHeroEffect,
        XEventHandler? onOver) => MainlineBattleMgr.instance.StartBattle(JsonTree.Create(
            "a_player_data", playerData, "team", team, "pk_type", pkType, "level_id", levelID, "level_cfg", levelCfg,
            "guard_hero_effect", guardHeroEffect, "on_over", onOver));

    /// <summary>The sprite that stands for a side.</summary>
    public string GetPlayerHead(SceneObject side)
    {
        var store = side.GetPropController();
        if (store.ContainsKey("wave_monster_factor"))
            return StrongestOf(side)?.GetString("icon") ?? "";
        return GlobalManager.main_actor?.FindMainActorController() is { } lord && lord.uid == store.GetString("uid")
            ? lord.lordAvatar
            : MainActorController.GetHeadSpriteName2(store.GetString("head"));
    }

    public string GetMainlineBPlayerHead(SceneObject side) => StrongestOf(side)?.GetString("name") ?? "";

    /// <summary>The properties of the first unit with the most power; null when none has any.</summary>
    public static JsonTree? GetBestPowerMonster(IEnumerable<SceneObject?> units) =>
        Strongest(units.Where(static unit => unit != null).Select(static unit => unit!.GetPropController().m_jsonTree));

    protected override void OnCreated() => instance = this;

    // By their properties, which stay when the units have fallen and are gone.
    private static JsonTree? StrongestOf(SceneObject side) => Strongest(side.GetFormationController().GetHerosData());

    private static JsonTree? Strongest(IEnumerable<JsonTree> units) =>
        units.Where(static ps => HeroController.GetHeroSword(ps) > 0).MaxBy(static ps => HeroController.GetHeroSword(ps));

    private void Collect()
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
        // No frame may have come between its making and this step.
        if (part.IsRunning)
            part.Start();
        m_parts.Add(new Part(part));
        if (part.Phases.Update)
            m_updated.Add(new Part(part));
        if (part.Phases.LateUpdate)
            m_updatedLate.Add(new Part(part));
    }

    // By index: a battle that is left within a step empties the list.
    private static void Run(List<Part> parts, Action<XBattleSmartBehaviour> phase)
    {
        for (var i = 0; i < parts.Count; i++)
            if (parts[i].Behaviour is { IsRunning: true } part)
                phase(part);
    }

    /// <summary>A list of the bare class would look up the kind of each that is added.</summary>
    private readonly record struct Part(XBattleSmartBehaviour Behaviour);
}
