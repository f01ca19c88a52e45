namespace Movra.Game;

// The parameter "ancient" selects the arena: 1 is the arena of the kingdoms, 2 that of the ancient realm.
public partial class ArenaController
{
    private const int SevenDayArenaTask = 37;

    private int m_rank, m_anera_type = 1;

    /// <summary>The player's best rank before his current attack.</summary>
    public int history_rank { get; set; }

    /// <summary>Whether an attack has ended since the arena's screen was last updated.</summary>
    public bool needPopupHighestUI { get; set; }

    private PropController Store => Object.GetPropController();

    /// <summary>
    /// Returns the path in the property store of the reward for the last settlement. The value at this path is 1 if the
    /// reward can be claimed and 2 if it has been claimed.
    /// </summary>
    public static string RewardPath(int ancient) => ArenaPath("arena_reward_fn", ancient);

    public void GetArenaView(UIEventCallback cb, int ancient)
    {
        // The player's best rank before his last attack says nothing about the other arena.
        needPopupHighestUI &= m_anera_type == ancient;
        m_anera_type = ancient;
        Request("ArenaAction.view", ancient, reply =>
        {
            UpdateAttackNum(reply.GetInt("my_info.attack_num", -1), ancient);
            Store.SetInt(RewardPath(ancient), reply.GetInt("reward_fn"));
            cb(reply);
        });
    }

    /// <summary>Opens the arena that the player last looked at.</summary>
    public void ShowLastArena() => UIArenaNew.Show(m_anera_type);

    public void RefreshRank(UIEventCallback cb, int ancient) => Request("ArenaAction.refreshRank", ancient, cb);

    public void BuyTimes(int num, UIEventCallback? cb, int ancient) => Request("ArenaAction.buyTimes", ancient, reply =>
    {
        UpdateAttackNum(reply.GetInt("attack_num", -1), ancient);
        cb?.Invoke(reply);
    }, "num", num);

    public void reqReceiveReward(UIEventCallback? cb, int ancient) =>
        Request("ArenaAction.getRankReward", ancient, reply =>
    {
        Store.SetInt(RewardPath(ancient), 2);
        cb?.Invoke(reply);
    });

    public void ReqPKLog(UIEventCallback? cb, int ancient) => Request("ArenaAction.pkLog", ancient, cb);

    public void ReqPlaybackDetail(int pkType, string key, UIEventCallback? cb) => GlobalManager.requestMgr.Request(
        "AttackAction.playBack", JsonTree.Create("type", pkType, "pk_key", key), (_, _, _, reply) => cb?.Invoke(reply));

    /// <param name="cb">Called with the positions of the heroes, by hero id.</param>
    public void ViewFormation(int type, UIEventCallback cb, int ancient) =>
        Request("AttackAction.viewFormation", ancient, reply =>
            cb(reply.SubTree($"formation.{(type == 8 ? 8 : 6)}.order")),
            "type", type);

    public void SetFormaion(JsonTree heroList, UIEventCallback? cb, int ancient) =>
        Request("AttackAction.setFormation", ancient, cb, "form_json", heroList, "form", ancient == 2 ? 500 : 200);

    /// <summary>Starts an attack on the opponent with the given rank.</summary>
    /// <param name="failed">Called if the fight doesn't start, for example because the ranks have changed.</param>
    public void AttackPreInfo(int rank, JsonTree team, int ancient, Action? failed = null)
    {
        (m_rank, m_anera_type) = (rank, ancient);
        var form = JsonTree.Create(
            "ancient", ancient, "pk_type", BattleContext.ArenaPk, "rank", rank, "form_json", team.ToString());
        GlobalManager.requestMgr.Request("AttackAction.attackPreInfo", form, (_, _, _, reply) =>
        {
            Object.GetTaskController().UpdateDailyProgress(TASK_SUB_TYPE.ENTER_DUP, 1);
            UpdateAttackNum(Store.GetInt(ArenaPath("arena_attack_num", ancient)) - 1, ancient);
            ArenaBattleMgr.instance.StartArenaBattle(reply, RequestLeaveLevel);
        }, failed: failed);
    }

    /// <summary>Called when the player leaves the battle. Reports its result to the server.</summary>
    public void RequestLeaveLevel(XEvent e) =>
        AttackArenaOver(e.ps.GetString("result") == "success", m_rank, e.ps.SubTree("replay"), m_anera_type);

    /// <summary>
    /// Sends the result of an attack to the server. Then shows the victory or defeat screen, as the server decides.
    /// </summary>
    public void AttackArenaOver(bool isWin, int rank, JsonTree replay, int ancient)
    {
        var result = JsonTree.Create("lordUse", new JsonTree(), "replay", replay, "winner", isWin ? 1 : 2);
        var form =
            JsonTree.Create("pk_type", $"{BattleContext.ArenaPk}", "rank", rank, "attack_json", result.ToString(),
                "ancient", ancient);
        GlobalManager.requestMgr.Request("AttackAction.attack1", form, (_, _, status, reply) =>
        {
            if (status != "ok")
            {
                UIMgr.instance.ShowOKMessageBox(status,
                    static () => GlobalManager.instance.currentBattleState?.ReturnToLastUI());
                return;
            }
            needPopupHighestUI = true;
            if (reply.GetInt("win") == 1)
            {
                UILevelCombatSuccess.ShowUI([]);
                Object.Need<ZubActivityController>().UpdateSevenDayTaskProgress(SevenDayArenaTask, rank, false);
            }
            else
                UILevelCombatFail.Show([]);
        }, isHandleError: true);
    }

    public void UpdateAttackNum(int num, int ancient)
    {
        if (num >= 0)
            Store.SetInt(ArenaPath("arena_attack_num", ancient), num);
    }

    /// <summary>Lights the arena's badge if the player has attacks left, or else hides it.</summary>
    public void CheckArenaRedPoint() =>
        Object.Need<GuideController>().SetHandleState("activity.arena.attack_num",
            Store.GetInt("arena_attack_num") > 0);

    protected override void OnStart()
    {
        base.OnStart();
        CheckArenaRedPoint();
        Store.SetPropertyChangeEventListener("arena_attack_num", this, _ => CheckArenaRedPoint());
    }

    private static string ArenaPath(string path, int ancient) => ancient == 2 ? "ancient_" + path : path;

    private static void Request(string action, int ancient, UIEventCallback? cb, params ReadOnlySpan<object?> fields) =>
        GlobalManager.requestMgr.Request(action, JsonTree.Create(["ancient", ancient, .. fields]),
            (_, _, _, reply) => cb?.Invoke(reply));
}
