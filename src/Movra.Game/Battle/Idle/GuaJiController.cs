namespace Movra.Game;

/// <summary>
/// Manages the idle rewards that the heroes gather while the player is away, and the quick rewards that he can claim at
/// once.
/// </summary>
public class GuaJiController : XActorBehaviour
{
    public const string RedPoint = "guaji.hangup";

    /// <summary>Idle rewards stop growing after this many seconds.</summary>
    public const int MaxIdleSeconds = 43200;

    private const int MaxPrice = 1200, IconsPerGroup = 5;

    /// <summary>
    /// When the player last collected the idle rewards, as a server timestamp in seconds; the current time if that
    /// isn't known.
    /// </summary>
    [NotInTemplate]
    public int hangUpTime
    {
        get =>
            Properties.GetInt("dungeonView.gj_start_time") is var start and not 0
                ? start : TimeMgr.instance.GetTimeStamp();
        set => Properties.UpdatePropertySet(new JsonTree { ["dungeonView.gj_start_time"] = value });
    }

    /// <summary>How many quick rewards the player has claimed today.</summary>
    [NotInTemplate]
    public int get_gj_reward_times
    {
        get => Properties.GetInt("dungeonView.get_reward_times");
        set
        {
            Properties.GetSubJsonTree("dungeonView")?.SetInt("get_reward_times", value);
            CheckHangUpRedPoint();
        }
    }

    /// <summary>How many quick rewards the player can claim each day.</summary>
    public int init__gj_reward_times =>
        FreeRewardsPerDay
            + (ConfigManager.GetConfig("payment_vip_effect", Properties.GetInt("user_info.vip_lv"))
                ?.GetInt("vip_effect.time_on") ?? 0);

    public int remain_get_times => init__gj_reward_times - get_gj_reward_times;

    /// <summary>The price of the next quick reward in diamonds; 0 while there are free ones left.</summary>
    public int gj_reward_price => get_gj_reward_times - FreeRewardsPerDay + 1 is var paid and > 0
        ? ConfigManager.GetConfig("lord_power_price")?.Values.OfType<JsonTree>()
            .FirstOrDefault(row => row.GetInt("num") == paid)
            ?.GetInt("price") ?? MaxPrice
        : 0;

    private static int FreeRewardsPerDay => MainlineController.Rules.GetInt("time_on_num");

    private static BattleState? CityBattle =>
        GlobalManager.instance.currentBattleState is { name: "City" } city ? city : null;

    private PropController Properties => Object.GetPropController();

    /// <summary>
    /// Turns the camera to the side view of the city in which the idle battle is shown. Does nothing outside the city
    /// or if the scene has no spawn point for opponents.
    /// </summary>
    public static void SetBattleCamera()
    {
        if (CityBattle is not null && GameHost.Current.Scenes.Find(BattleState.OPP_SPAWN_POINT) is { } target)
            GlobalManager.cameraController.GotoState("GuaJi", JsonTree.Create(
                "target", target, "from", CameraController.Row("guaji_side"),
                "to", CameraController.Row("guaji_side")));
    }

    public static void PauseBattle() => CityBattle?.Pause();

    public static void ResumeBattle() => CityBattle?.Resume();

    /// <summary>
    /// Shows the items gained with a server reply as groups of icons that fly to the bag. If the lord's level-up screen
    /// is open, closes it and reopens it shortly afterwards.
    /// </summary>
    public static void PlayRewardAni(JsonTree? reply)
    {
        if (reply is null)
            return;
        var flights = reply.GetSubJsonTreeList("syncItem").Where(static item => item.GetInt("diff") > 0)
            .Select(static item => item.GetString("itemId")).Distinct().Chunk(IconsPerGroup).ToList();
        var spacing = flights.Count switch { < 4 => 100, < 7 => 70, < 11 => 40, < 16 => 20, _ => 0 };
        UIHangUpReward.Show(JsonTree.Create("groups", flights, "spacing", spacing));
        if (!UIMgr.instance.IsUIActive("LordLevelUpUI"))
            return;
        UIMgr.instance.CloseUI("LordLevelUpUI");
        GlobalManager.instance.DelayCall(0.7f,
            static _ => GlobalManager.main_actor?.GetMainActorController()!.LordLevelUp());
    }

    /// <summary>Shows the badge while a quick reward is free, and hides it otherwise.</summary>
    public void CheckHangUpRedPoint() => Object.FindGuideController()?.SetHandleState(RedPoint, gj_reward_price == 0);

    public void setGjChapter(string chapter)
    {
        Object.GetMainlineController().s_cur_chapter = chapter;
        Properties.GetSubJsonTree("dungeonView")?.SetString("chapter", chapter);
    }

    /// <summary>Reloads the state of the idle and quick rewards.</summary>
    public void GetHangUpTime(UIEventCallback? cb) => Request("AttackAction.dungeonView", reply =>
    {
        Properties.GetSubJsonTree("dungeonView")?.Merge(reply);
        setGjChapter(reply.GetString("chapter"));
        CheckHangUpRedPoint();
        cb?.Invoke(reply);
    });

    /// <summary>Asks the server to advance to the next chapter.</summary>
    public void UpdateChapterFlag(UIEventCallback? cb) => Request("AttackAction.updateChapterFlag", reply =>
    {
        setGjChapter(reply.GetString("chapter"));
        cb?.Invoke(reply);
    });

    /// <summary>Requests the idle rewards to show them. This counts for a daily task.</summary>
    public void ShowHangUpReward(UIEventCallback? cb) => Request("AttackAction.viewGjBoxReward", reply =>
    {
        cb?.Invoke(reply);
        Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.BARRIER_REWARD, 1);
    });

    /// <summary>
    /// Reloads the idle rewards while their screen is open. With "follows", the server doesn't count this for the daily
    /// task again.
    /// </summary>
    public static void RefreshHangUpReward(UIEventCallback cb) =>
        Request("AttackAction.viewGjBoxReward", cb, "follows", 1);

    /// <param name="failed">Called if the request fails.</param>
    public void GetHangUpReward(UIEventCallback? cb, Action? failed = null) =>
        GlobalManager.requestMgr.Request("AttackAction.getGjBoxReward", new JsonTree(), (_, _, _, reply) =>
        {
            UIMgr.instance.PlaySound("sound/click_finish", OtherManager.Voice_Sound);
            cb?.Invoke(reply);
            FunnelManager.HangRewardTimes();
        }, failed: failed);

    /// <summary>Claims a quick reward.</summary>
    public static void GetQuickHangUpReward(UIEventCallback cb) => Request("AttackAction.getGjReward", cb);

    public override void OnLateStart()
    {
        base.OnLateStart();
        Properties.SetPropertyChangeEventListener("dungeonView.get_reward_times", this, _ => CheckHangUpRedPoint());
        CheckHangUpRedPoint();
    }

    private static void Request(string method, UIEventCallback then, params ReadOnlySpan<object?> form) =>
        GlobalManager.requestMgr.Request(method, JsonTree.Create(form), (_, _, _, reply) => then(reply));
}
