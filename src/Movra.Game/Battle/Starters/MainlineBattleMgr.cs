namespace Movra.Game;

/// <summary>Starts the battles of the campaign.</summary>
public class MainlineBattleMgr : BattleStarter
{
    private XEventHandler? battleOverHandler;

    public static MainlineBattleMgr instance { get; private set; } = null!;

    /// <summary>The "level_id", "level" and "pk_type" of the level that was started last.</summary>
    [NotInTemplate]
    public JsonTree levelInfo { get; set; } = new();

    /// <param name="request">The data that <see cref="BattleMgr.MainlineBattle"/> creates.</param>
    public void StartBattle(JsonTree request)
    {
        var level = request.GetSubJsonTree("level_cfg", JsonTree.Empty)!;
        levelInfo = JsonTree.Create(
            "level_id", request.GetString("level_id"), "level", level.GetInt("level"),
            "pk_type", request.GetInt("pk_type"));
        battleOverHandler = request.GetObject("on_over") as XEventHandler;
        var (a, b) = CreateSides(
            BattleHelper.InitMainlinePlayerPkData(
                levelInfo, request.GetSubJsonTree("team", JsonTree.Empty)!,
                request.GetSubJsonTree("guard_hero_effect")),
            BattleHelper.InitLevelPkData(level, GlobalManager.main_actor!.GetMainActorController().level));
        GlobalManager.instance.StartBattle("mainline",
            JsonTree.Create("battle_context", BattleContext.CreateBattleContext(
                a, b, BattleContext.CampaignPk, level.GetString("map"),
                ConfigManager.misc.GetInt("level_max_battle_time", 120),
                new XEventHandler(RequestLeaveLevel), bgmName: null,
                cameraSetting: level.GetSubJsonTree("camera")?.GetKeys(),
                saveFormation: FormationController.GetCustomFormationPos(FormationController.FormationType.Mainline))));
    }

    /// <summary>Called when a battle is over. Adds the level to the result and passes it on.</summary>
    public void RequestLeaveLevel(XEvent e)
    {
        e.ps.SetSubJsonTree("level_info", levelInfo);
        battleOverHandler?.OnCall(e);
    }

    protected override void OnCreated() => instance = this;
}
