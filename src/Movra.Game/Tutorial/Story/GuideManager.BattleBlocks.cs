namespace Movra.Game;

// The blocks of a script that act on the present battle and its camera.
public partial class GuideManager
{
    private const float ShortPoll = 0.1f, LongPoll = 0.2f;

    private static BattleState? Battle => GlobalManager.instance.currentBattleState;

    public static void UseSkill(JsonTree cfg) =>
        HeroOf(cfg)?.GetCombatController()!.ForceUseSkill(cfg.GetString("skill_id"));

    public static void FillHp(JsonTree cfg) => HeroOf(cfg)?.GetCombatController()!.FillHp();

    public static void SetActiveSkillCanUse(JsonTree cfg)
    {
        if (HeroOf(cfg) is not { } hero)
            return;
        hero.GetCombatController().FillRage();
        if (hero.FindBehaviorController() is { CanCast: false } behavior)
            behavior.GotoState("Alert", JsonTree.Create("force", true));
    }

    public static void ChangeNcpProp(JsonTree cfg) =>
        HeroOf(cfg)?.GetCombatController()!.GetNakedCp()
            .SetFloat(cfg.GetString("prop_key"), cfg.GetFloat("prop_value"));

    public static void SetTeamAutoUseNormalSkill(JsonTree cfg)
    {
        foreach (var unit in SideOf(cfg)?.Where(static unit => !unit.IsDead()) ?? [])
            unit.GetBehaviorController().SetAutoUseAutoSkill(cfg.GetBool("auto_use_auto_skill"));
    }

    public static void MoveCamToFormation(JsonTree cfg) =>
        GlobalManager.cameraController.GotoState("FormationFollow", View(cfg, "side"));

    public static IEnumerator PlayAnim(JsonTree cfg)
    {
        if (HeroOf(cfg)?.FindAnimationController() is not { } animation)
            yield break;
        animation.Play(cfg.GetString("action_id"));
        yield return Wait.Seconds(animation.GetAnimationLength(cfg.GetString("action_id")));
    }

    public static IEnumerator WaitForHerosDie(JsonTree cfg)
    {
        var heroes = cfg.GetStringList("wait_for_heros_die")
            .ConvertAll(id => Battle?.GetHero(id, cfg.GetString("camp")));
        return Poll(LongPoll,
            () => heroes.RemoveAll(static hero => hero == null || hero.IsDead()) >= 0 && heroes.Count == 0);
    }

    public static IEnumerator WaitForTeamDie(JsonTree cfg) =>
        Poll(LongPoll, () => SideOf(cfg) is var side && (side == null || side.IsAllDead()));

    /// <summary>Ends when the player's foremost hero has passed the row in which he meets a wave.</summary>
    public static IEnumerator WaitSeeAWaveOfMonsters(JsonTree cfg)
    {
        var (spawn, wave) = (cfg.GetString("spawn"), cfg.GetInt("wave"));
        if (wave < 1 || spawn == ""
            || SpawnMgr.instance.GetWaveDistHeadGridZ(spawn, wave - 1) is not (not -1 and var head))
            yield break;
        var before = wave == 1
            ? GridManager.instance.GetRefPosGZ()
            : SpawnMgr.instance.GetWaveDistHeadGridZ(spawn, wave - 2);
        var meeting = (head + before + FormationController.FORMATION_LENGTH) / 2 - 4;
        yield return Poll(ShortPoll, () => FrontRow() is not { } row || row > meeting);
    }

    public IEnumerator WaitForSeeMonster(JsonTree cfg)
    {
        var enemy = Battle?.GetHero(cfg.GetString("hero_id"), "2");
        var sight = ConfigManager.misc.GetInt("see_monster_dict");
        yield return Poll(ShortPoll, () =>
            state == STATE.CANCEL || enemy == null || FrontRow() is not { } row
                || Math.Abs(row - RowOf(enemy)) <= sight);
        yield return Wait.Seconds(ShortPoll);
    }

    public static IEnumerator PanCameraToObject(SceneObject? obj, JsonTree cfg)
    {
        if (obj != null)
            GlobalManager.cameraController.GotoState("FollowObject", JsonTree.Create("target", obj));
        yield return null;
    }

    public static IEnumerator WaitPanCameraToObject(SceneObject? obj, JsonTree cfg) =>
        MoveCamera("FollowObject", obj, View(cfg, "back"));

    /// <summary>Looks at the middle one of the graves.</summary>
    public static IEnumerator WaitPanCameraToMubi(JsonTree cfg) =>
        WaitPanCameraToObject(Battle?.GetCorpseList() is { Count: > 0 } graves ? graves[graves.Count / 2] : null, cfg);

    public static IEnumerator WaitMoveCamToObject(string stateName, JsonTree cfg) =>
        MoveCamera(stateName, HeroOf(cfg), View(cfg, "side"));

    /// <summary>Null for one who is missing or dead.</summary>
    private static SceneObject? HeroOf(JsonTree cfg) =>
        Battle?.GetHero(cfg.GetString("hero_id"), cfg.GetString("camp")) is { } hero && hero != null && !hero.IsDead()
            ? hero
            : null;

    private static FormationController? SideOf(JsonTree cfg) =>
        cfg.GetString("camp") == "1" ? Battle?.aPlayerFormation : Battle?.bPlayerFormation;

    private static int RowOf(SceneObject unit) => GridManager.instance.ToGridCoord(unit.GetPosition()).z;

    private static int? FrontRow() =>
        Battle?.aPlayerFormation is { } side && side != null && side.GetFrontHero() is { } hero ? RowOf(hero) : null;

    private static JsonTree View(JsonTree cfg, string usual) =>
        JsonTree.Create("not_reset_look_at", true, "to", CameraController.Row(cfg.GetString("cam_to", usual)!));

    private static IEnumerator MoveCamera(string stateName, SceneObject? target, JsonTree view)
    {
        if (target == null)
            yield break;
        var isThere = false;
        view["target"] = target;
        view.SetEventCallback("on_complete", _ => isThere = true);
        GlobalManager.cameraController.GotoState(stateName, true, false, view);
        yield return Poll(LongPoll, () => isThere || target == null);
    }

    private static IEnumerator Poll(float seconds, Func<bool> isOver)
    {
        while (!isOver())
            yield return Wait.Seconds(seconds);
    }
}
