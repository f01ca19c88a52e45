/*
 * Carries out the battle and camera steps of a guide script. RunCommand picks a method by the
 * step's "op" and passes the step's row as cfg. The void methods act at once, while the iterators
 * hold the script at their step until they end. Units are looked up in the current battle, and a
 * missing one makes a command do nothing or a wait end instead of blocking the script.
 */
namespace Movra.Game;

// The commands of guide scripts that control the current battle and its camera.
public partial class GuideManager
{
    private const float ShortPoll = 0.1f, LongPoll = 0.2f;

    /// <summary>
    /// Read again at each use, so a wait that goes through this property notices when the battle is
    /// gone.
    /// </summary>
    private static BattleState? Battle => GlobalManager.instance.currentBattleState;

    public static void UseSkill(JsonTree cfg) =>
        FindHero(cfg)?.GetCombatController()!.ForceUseSkill(cfg.GetString("skill_id"));

    public static void FillHp(JsonTree cfg) => FindHero(cfg)?.GetCombatController()!.FillHp();

    public static void SetActiveSkillCanUse(JsonTree cfg)
    {
        if (FindHero(cfg) is not { } hero)
            return;
        // Rage alone isn't enough if the behavior can't cast at the moment, so such a hero is also
        // forced into "Alert".
        hero.GetCombatController().FillRage();
        if (hero.FindBehaviorController() is { CanCast: false } behavior)
            behavior.GotoState("Alert", JsonTree.Create("force", true));
    }

    public static void ChangeNcpProp(JsonTree cfg) =>
        FindHero(cfg)?.GetCombatController()!.GetNakedCp()
            .SetFloat(cfg.GetString("prop_key"), cfg.GetFloat("prop_value"));

    public static void SetTeamAutoUseNormalSkill(JsonTree cfg)
    {
        // Dead units are skipped, and a missing formation gives an empty loop.
        foreach (var unit in FormationOf(cfg)?.Where(static unit => !unit.IsDead()) ?? [])
            unit.GetBehaviorController().SetAutoUseAutoSkill(cfg.GetBool("auto_use_auto_skill"));
    }

    public static void MoveCamToFormation(JsonTree cfg) =>
        GlobalManager.cameraController.GotoState("FormationFollow", CameraOptions(cfg, "side"));

    public static IEnumerator PlayAnim(JsonTree cfg)
    {
        if (FindHero(cfg)?.FindAnimationController() is not { } animation)
            yield break;
        animation.Play(cfg.GetString("action_id"));
        // Waits for the animation's length, not for a signal that it has ended, so an interrupted
        // animation still takes the full time.
        yield return Wait.Seconds(animation.GetAnimationLength(cfg.GetString("action_id")));
    }

    public static IEnumerator WaitForHerosDie(JsonTree cfg)
    {
        // The heroes are looked up once, when the step starts. An id that isn't found gives null,
        // which counts as dead.
        var heroes = cfg.GetStringList("wait_for_heros_die")
            .ConvertAll(id => Battle?.GetHero(id, cfg.GetString("camp")));
        // RemoveAll returns at least 0, so the comparison is true and only serves to drop the dead
        // before the count is checked. With two heroes of whom one has died, the list shrinks to
        // one and the wait goes on.
        return WaitUntil(LongPoll,
            () => heroes.RemoveAll(static hero => hero == null || hero.IsDead()) >= 0 && heroes.Count == 0);
    }

    public static IEnumerator WaitForTeamDie(JsonTree cfg) =>
        WaitUntil(LongPoll, () => FormationOf(cfg) is var side && (side == null || side.IsAllDead()));

    /// <summary>
    /// Waits until the player's front hero has passed the row where the two sides meet when a wave of monsters arrives.
    /// </summary>
    public static IEnumerator WaitSeeAWaveOfMonsters(JsonTree cfg)
    {
        var (spawn, wave) = (cfg.GetString("spawn"), cfg.GetInt("wave"));
        // Waves count from 1 in the script but from 0 in SpawnMgr. A row of -1 ends the step
        // without waiting.
        if (wave < 1 || spawn == ""
            || SpawnMgr.instance.GetWaveDistHeadGridZ(spawn, wave - 1) is not (not -1 and var waveRow))
            yield break;
        var previousWaveRow = wave == 1
            ? GridManager.instance.GetRefPosGZ()
            : SpawnMgr.instance.GetWaveDistHeadGridZ(spawn, wave - 2);
        // The midpoint of both rows and the formation length, less 4. If the length were 6, rows
        // 20 and 40 would give 66 / 2 - 4 = 29, and the wait would end at row 30.
        var meetingRow = (waveRow + previousWaveRow + FormationController.FORMATION_LENGTH) / 2 - 4;
        yield return WaitUntil(ShortPoll, () => FrontRow() is not { } row || row > meetingRow);
    }

    public IEnumerator WaitForSeeMonster(JsonTree cfg)
    {
        var enemy = Battle?.GetHero(cfg.GetString("hero_id"), "2");
        var sightDistance = ConfigManager.misc.GetInt("see_monster_dict");
        // The distance counts in both directions and includes the limit: with a limit of 8, a
        // front hero in row 10 sees an enemy in row 18.
        yield return WaitUntil(ShortPoll, () =>
            state == STATE.CANCEL || enemy == null || FrontRow() is not { } row
                || Math.Abs(row - RowOf(enemy)) <= sightDistance);
        yield return Wait.Seconds(ShortPoll);
    }

    public static IEnumerator PanCameraToObject(SceneObject? target, JsonTree cfg)
    {
        // Only starts the camera movement and goes on after a frame; WaitPanCameraToObject also
        // waits for the arrival.
        if (target != null)
            GlobalManager.cameraController.GotoState("FollowObject", JsonTree.Create("target", target));
        yield return null;
    }

    public static IEnumerator WaitPanCameraToObject(SceneObject? target, JsonTree cfg) =>
        MoveCamera("FollowObject", target, CameraOptions(cfg, "back"));

    /// <summary>
    /// Moves the camera to the middle one in the list of graves, and waits until the camera is there.
    /// </summary>
    public static IEnumerator WaitPanCameraToMubi(JsonTree cfg) =>
        WaitPanCameraToObject(Battle?.GetCorpseList() is { Count: > 0 } graves ? graves[graves.Count / 2] : null, cfg);

    public static IEnumerator WaitMoveCamToObject(string stateName, JsonTree cfg) =>
        MoveCamera(stateName, FindHero(cfg), CameraOptions(cfg, "side"));

    /// <summary>Returns the hero that a command refers to, or null if the hero is missing or dead.</summary>
    private static SceneObject? FindHero(JsonTree cfg) =>
        Battle?.GetHero(cfg.GetString("hero_id"), cfg.GetString("camp")) is { } hero && hero != null && !hero.IsDead()
            ? hero
            : null;

    /// <summary>
    /// Any camp other than "1" means side B.
    /// </summary>
    private static FormationController? FormationOf(JsonTree cfg) =>
        cfg.GetString("camp") == "1" ? Battle?.aPlayerFormation : Battle?.bPlayerFormation;

    private static int RowOf(SceneObject unit) => GridManager.instance.ToGridCoord(unit.GetPosition()).z;

    /// <summary>
    /// Null without a battle, a formation or a front hero. The waits treat null as their end.
    /// </summary>
    private static int? FrontRow() =>
        Battle?.aPlayerFormation is { } side && side != null && side.GetFrontHero() is { } hero ? RowOf(hero) : null;

    private static JsonTree CameraOptions(JsonTree cfg, string fallback) =>
        JsonTree.Create("not_reset_look_at", true, "to", CameraController.Row(cfg.GetString("cam_to", fallback)!));

    private static IEnumerator MoveCamera(string stateName, SceneObject? target, JsonTree options)
    {
        if (target == null)
            yield break;
        var hasArrived = false;
        options["target"] = target;
        // Must be set before GotoState receives the options, because this callback is what ends
        // the wait on arrival.
        options.SetEventCallback("on_complete", _ => hasArrived = true);
        GlobalManager.cameraController.GotoState(stateName, true, false, options);
        yield return WaitUntil(LongPoll, () => hasArrived || target == null);
    }

    private static IEnumerator WaitUntil(float interval, Func<bool> isOver)
    {
        // The condition is checked before the first pause, so one that already holds costs no
        // time. There is no timeout here.
        while (!isOver())
            yield return Wait.Seconds(interval);
    }
}
