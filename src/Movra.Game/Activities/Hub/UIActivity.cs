namespace Movra.Game;

/// <summary>Lists the running events, each with its state and a button that opens it.</summary>
public class UIActivity : EventScreen
{
    private const string RunningKey = "dekaron_tips5";
    private const string Until = "until";
    private const int MinRebelCastleLevel = UIRebellionAttack.MinCastleLevel;

    private static readonly Dictionary<string, string> s_titleKeys = new()
    {
        ["UNIONWAR"] = "word_chaoticBattlefield", ["EXPEDITION"] = "word_HeroExpedition",
        ["UNIONBARRIER"] = "word_guildBoss", ["REBEL"] = "word_traitor", ["DUNGEON"] = "dekaron_tips2",
        ["BITEFIGHT"] = "word_NightFall", ["ARENA"] = "dekaron_tips1",
    };

    private JsonTree m_reply = JsonTree.Empty;
    private string m_arrowTarget = "";

    public static void Show(string arrowTarget) => Player.GetActivityController().ActivityViewInfo(reply =>
    {
        reply["show_arrow"] = arrowTarget;
        UIMgr.instance.ShowUI("ActivityUI", reply);
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_arrowTarget = e.ps.GetString("show_arrow");
        ShowEvents(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListener("arena_attack_num", this, _ => UpdateActivityList());
    }

    /// <summary>
    /// Returns the localization key of an event's state, and the time when the state ends, or 0 if there is no
    /// countdown.
    /// </summary>
    private static (string Key, int Until) GetState(JsonTree record)
    {
        var stamp = record.GetInt("last_time") >= 1 ? record.GetInt("stamp") : 0;
        return record.GetString("key") switch
        {
            "UNIONWAR" when record.GetInt("time.timer") >= 1 =>
                (record.GetInt("time.time_part") is > 1 and var part ? $"activity_state_{part}" : "arena_tips36",
                    record.GetInt("stamp")),
            "LEAGUE" => FindCurrentPhase(("activity_start_time", "act_open_time"), (RunningKey, "reward_time"),
                ("activity_tips1", "act_end_time")),
            "WORLD_BOSS" =>
                (UIMonsterInvade.StateTexts.ElementAtOrDefault(record.GetInt("fn")) ?? "", record.GetInt(Until)),
            "PERSONAL_ACTIVITY" => (RunningKey, record.GetInt("endTime")),
            "EXPEDITION" or "ANCIENT" or "CROSS_WAR" => (RunningKey, record.GetInt("end_time")),
            "EXPEDITION_A" when record.GetInt("time.start") <= Now => FindCurrentPhase((RunningKey, "time.end")),
            "UNIONBARRIER" => stamp > Now ? ("union_boss_startActivity", stamp) : ("word_noCall", 0),
            "REBEL" => FindCurrentPhase(("word_StartSoon", "start_time"), (RunningKey, "end_time")),
            "BITEFIGHT" => (RunningKey, stamp),
            "MANY_ARENA" => FindCurrentPhase((RunningKey, "cur_end_time"), ("dekaron_tips3", "next_start_time")),
            "CROSS_ARENA" or "ANCIENT_ARENA" or "ARENA" =>
                (record.GetInt("fn") switch { 1 => "dekaron_tips4", 2 => RunningKey, _ => "" }, stamp),
            _ => ("", 0),
        };

        (string, int) FindCurrentPhase(params (string Key, string Time)[] phases) => phases
            .Select(phase => (phase.Key, record.GetInt(phase.Time)))
            .FirstOrDefault(static phase => phase.Item2 > Now, ("", 0));
    }

    private static string? GetUnmetRebelCondition() =>
        Player.GetZubCityController().GetBuildLvWithBuilding("B1") < MinRebelCastleLevel
            ? Text("Maincity_259", Text("build_name_B1"), MinRebelCastleLevel)
        : Store.GetString("group.gid").Length == 0 ? Text("unlock_condition", Text("Maincity_202"))
        : null;

    /// <summary>
    /// Shows the events of a reply. Converts their remaining seconds to end times, because the list may be redrawn
    /// later.
    /// </summary>
    private void ShowEvents(JsonTree reply)
    {
        m_reply = reply;
        foreach (var record in reply.GetSubJsonTreeList("data"))
            record[Until] = Now + record.GetInt("last_time");
        UpdateActivityList();
    }

    private void UpdateActivityList()
    {
        var openEvents = m_reply.GetSubJsonTreeList("data").FindAll(static record => record.GetInt("open") == 1);
        List("ScrollView/list").Fill(openEvents, ShowRow);
        SetActive("none", openEvents.Count == 0);
        if (openEvents.Select(static record => GetState(record).Until).Where(static until => until > 0)
            .ToList() is [_, ..] endTimes)
            RefreshAfter(endTimes.Min() - Now, () =>
                Player.GetActivityController().ActivityViewInfo(WhileOpen(ShowEvents)));
    }

    private void ShowRow(SceneObject row, JsonTree record)
    {
        var key = record.GetString("key");
        var (entrance, (state, until), button) = (EventEntrance.ForKey(key), GetState(record), row.Need("btn"));
        var unmetCondition = key == EventEntrance.Rebels ? GetUnmetRebelCondition() : null;
        row.GetWidget<Picture>("texture").Texture = ResourceManager.LoadTexture("texture/activity/" + entrance.Banner);
        row.SetText("title", Text(s_titleKeys.GetValueOrDefault(key, "word_" + key)));
        row.SetText("stateLbl", unmetCondition ?? (state.Length > 0 ? Text(state) : ""));
        row.StartCountdown("clock", unmetCondition is null ? until - Now : 0);
        row.SetActive("Point",
            key is "ARENA" or "CROSS_ARENA"
                && Player.GetActivityController().GetRedPointCount(RED_POINT_TYPE.ARENA) > 0);
        row.ShowSampleRewards(key);
        button.SetActive(entrance.Open != null);
        button.SetListener(unmetCondition != null ? () => ShowMessage(unmetCondition, true) : () =>
        {
            entrance.Open?.Invoke();
            if (key == EventEntrance.Expedition)
                CloseUI();
        });
        if (key == "CROSS_ARENA")
            GuideActionManager.ForceAddClickRect("btn_activities_arena", button);
        if (key == m_arrowTarget)
        {
            ArrowManager.ShowArrowAtObj(button, ArrowDirection.RIGHT, "", 0, null);
            m_arrowTarget = "";
        }
    }
}
