/*
 * Fights a battle between two teams that are stored under "heros" on the actors of the sides, and
 * sends a "battle_over" event to m_onOverCb. While the battle loads, TeamBattleState calls
 * PrepareSides, which reads each side through UnitsOf, and then PrepareUnit for each created unit.
 * The state's name selects the default camera and whether the player only watches. At the end,
 * OnBattleOver builds the report, turns graphics back on, adds missing models and holds the report
 * back until the win animation calls back.
 */
namespace Movra.Game;

/// <summary>
/// A battle of the campaign or the arena, or a replay of such a battle. Reports the result to the code that started the
/// battle.
/// </summary>
public class GeneralBattleState(string name, XSmartBehaviour owner) : TeamBattleState(name, owner)
{
    protected override string LogName => "arena";

    protected override bool IsOnlyWatched => name is "playback_general" or "test_combat";

    protected override (string From, string To) DefaultCamera =>
        name is "arena" or "test_combat" ? ("arena_side", "arena_side") : base.DefaultCamera;

    protected override (List<JsonTree> A, List<JsonTree> B) PrepareSides() => (UnitsOf(aPlayer!), UnitsOf(bPlayer!));

    protected override void PrepareUnit(BehaviorController behavior, bool isSideA)
    {
        behavior.SetNoAutoRestoreHp(true);
        behavior.SetAutoUseActiveSkill(true);
    }

    /// <summary>
    /// Counts any winner other than aPlayer as a victory of side B, so "winner" is 1 for side A and
    /// 2 otherwise.
    /// </summary>
    protected override void OnBattleOver(SceneObject? winner, SceneObject? loser)
    {
        // Has to run first, because the base class records both players and sets the combat
        // result, which the replay data and statistics are read after.
        base.OnBattleOver(winner, loser);
        var isWon = winner == aPlayer;
        var replay = Game.playbackRecorder.GetPlaybackBattleData();
        replay.SetInt("winner", isWon ? 1 : 2);
        replay.SetSubJsonTree("combatStat", CombatStatMgr.instance.GetCombatStat());
        var report = new XEvent
        {
            eventName = "battle_over",
            ps = JsonTree.Create(
                "winner", winner, "result", isWon ? "success" : "fail", "use_time", useBattleTime, "replay", replay,
                "playback_seq", Game.playbackRecorder.GetSeqList(),
                "seed_count", GlobalManager.combatRandom.debugCount),
        };
        var (winners, losers) = isWon ? (aPlayerFormation!, bPlayerFormation!) : (bPlayerFormation!, aPlayerFormation!);
        // Has to be read before the flag is cleared. Only a battle that ran without graphics needs
        // its models corrected.
        var wasHidden = BattleMgr.instance.isNoGraphics;
        BattleMgr.instance.SetIsNoGraphics(false);
        if (wasHidden)
        {
            // Hides the last victims, whose models would still be standing, because no death animation was played.
            foreach (var unit in AllUnits().Where(static unit => unit.IsDead()))
                unit.GetAvatarController().SetVisible(false);
            foreach (var unit in winners.Where(static unit =>
                !unit.IsDead() && !unit.IsCaptive() && !unit.IsSummonMonster()))
                LoadMissingModel(unit);
        }
        losers.GotoState("CombatOver");
        var handler = m_onOverCb;
        winners.PlayWinAnimation(_ => handler?.OnCall(report));
    }

    /// <summary>
    /// Skips values that aren't trees. The mere presence of "wave_monster_factor" makes the side a
    /// monster wave, whatever its value.
    /// </summary>
    private static List<JsonTree> UnitsOf(SceneObject side)
    {
        var store = side.GetPropController();
        var isWave = store.ContainsKey("wave_monster_factor");
        var units = new List<JsonTree>();
        foreach (var entry in store.GetSubJsonTree("heros", JsonTree.Empty).Values.OfType<JsonTree>())
        {
            if (isWave)
            {
                // Keeps a prototype that the entry already has. The monster's properties are
                // calculated in the stored entry itself, not in a new tree.
                entry.prototype ??= ConfigManager.GetConfig("monster", entry.GetString("id"));
                ObjectBuilder.instance.CalMonsterProp(entry);
            }
            // An entry with "n_cp" is used as it is. Others get their properties from GetHeroProp.
            units.Add(entry.ContainsKey("n_cp") ? entry : HeroController.GetHeroProp(entry));
        }
        return units;
    }

    /// <summary>Loads the model of a winner that has none, because the battle ran without graphics.</summary>
    private static void LoadMissingModel(SceneObject unit)
    {
        var properties = unit.GetPropController().m_jsonTree;
        // Tests for a renderer first, so that no second model is loaded for a unit that already
        // shows one.
        if (unit.GetComponentInChildren<Renderer>() != null || ObjectBuilder.instance.LoadXObjectResource(
                properties, GridManagerBase.SnapToGround(unit.GetPosition()), unit.GetOrientation()) is not { } model)
            return;
        model.Name = "model_" + unit.Name;
        ObjectBuilder.PlaceUnit(model, properties);
        model.SetForward(GlobalManager.GetCampAttackDirection(unit));
        ObjectBuilder.AddStore(model, properties);
        model.GetComponentInChildren<Animator>()?.Play("Idle");
    }
}
