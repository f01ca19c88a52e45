namespace Movra.Game;

/// <summary>The events that run, each with its state and the way to it.</summary>
public class UIActivity : EventScreen
{
    private const string Runs = "dekaron_tips5";
    private const string Until = "until";
    private const int RebelCastle = UIRebellionAttack.MinCastleLevel;

    private static readonly Dictionary<string, string> s_names = new()
    {
        ["UNIONWAR"] = "word_chaoticBattlefield", ["EXPEDITION"] = "word_HeroExpedition",
        ["UNIONBARRIER"] = "word_guildBoss", ["REBEL"] = "word_traitor", ["DUNGEON"] = "dekaron_tips2",
        ["BITEFIGHT"] = "word_NightFall", ["ARENA"] = "dekaron_tips1",
    };

    private JsonTree m_info = JsonTree.Empty;
    private string m_show_arrow = "";

    public static void Show(string show_arrow) => Player.GetActivityController().ActivityViewInfo(reply =>
    {
        reply["show_arrow"] = show_arrow;
        UIMgr.instance.ShowUI("ActivityUI", reply);
    });

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        m_show_arrow = e.ps.GetString("show_arrow");
        TakeList(e.ps);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Store.SetPropertyChangeEventListener("arena_attack_num", this, _ => UpdateActivityList());
    }

    /// <summary>The key of what is told about an event, and when that ends; 0 for no countdown.</summary>
    private static (string Key, int Until) StateOf(JsonTree record)
    {
        var stamp = record.GetInt("last_time") >= 1 ? record.GetInt("stamp") : 0;
        return record.GetString("key") switch
        {
            "UNIONWAR" when record.GetInt("time.timer") >= 1 =>
                (record.GetInt("time.time_part") is > 1 and var part ? $"activity_state_{part}" : "arena_tips36",
                    record.GetInt("stamp")),
            "LEAGUE" => FirstAhead(("activity_start_time", "act_open_time"), (Runs, "reward_time"),
                ("activity_tips1", "act_end_time")),
            "WORLD_BOSS" =>
                (UIMonsterInvade.States.ElementAtOrDefault(record.GetInt("fn")) ?? "", record.GetInt(Until)),
            "PERSONAL_ACTIVITY" => (Runs, record.GetInt("endTime")),
            "EXPEDITION" => (Runs, record.GetInt("end_time")),
            "EXPEDITION_A" when record.GetInt("time.start") <= Now => FirstAhead((Runs, "time.end")),
            "UNIONBARRIER" => stamp > Now ? ("union_boss_startActivity", stamp) : ("word_noCall", 0),
            "REBEL" => FirstAhead(("word_StartSoon", "start_time"), (Runs, "end_time")),
            "BITEFIGHT" => (Runs, stamp),
            "MANY_ARENA" => FirstAhead((Runs, "cur_end_time"), ("dekaron_tips3", "next_start_time")),
            "CROSS_ARENA" or "ANCIENT_ARENA" or "ARENA" =>
                (record.GetInt("fn") switch { 1 => "dekaron_tips4", 2 => Runs, _ => "" }, stamp),
            _ => ("", 0),
        };

        (string, int) FirstAhead(params (string Key, string Time)[] phases) => phases
            .Select(phase => (phase.Key, record.GetInt(phase.Time)))
            .FirstOrDefault(static phase => phase.Item2 > Now, ("", 0));
    }

    private static string? RebelCondition() =>
        Player.GetZubCityController().GetBuildLvWithBuilding("B1") < RebelCastle
            ? Text("Maincity_259", Text("build_name_B1"), RebelCastle)
        : Store.GetString("group.gid").Length == 0 ? Text("unlock_condition", Text("Maincity_202"))
        : null;

    /// <summary>The invasion's seconds count from the reply on, however often the list is drawn.</summary>
    private void TakeList(JsonTree info)
    {
        m_info = info;
        foreach (var record in info.GetSubJsonTreeList("data"))
            record[Until] = Now + record.GetInt("last_time");
        UpdateActivityList();
    }

    private void UpdateActivityList()
    {
        var open = m_info.GetSubJsonTreeList("data").FindAll(static record => record.GetInt("open") == 1);
        List("ScrollView/list").Fill(open, ShowRow);
        SetActive("none", open.Count == 0);
        if (open.Select(static record => StateOf(record).Until).Where(static until => until > 0)
            .ToList() is [_, ..] ends)
            RefreshAfter(ends.Min() - Now, () => Player.GetActivityController().ActivityViewInfo(WhileOpen(TakeList)));
    }

    private void ShowRow(SceneObject row, JsonTree record)
    {
        var key = record.GetString("key");
        var (entrance, (state, until), button) = (EventEntrance.Of(key), StateOf(record), row.Need("btn"));
        var unmet = key == EventEntrance.Rebels ? RebelCondition() : null;
        row.GetWidget<Picture>("texture").Texture = ResourceManager.LoadTexture("texture/activity/" + entrance.Banner);
        row.SetText("title", Text(s_names.GetValueOrDefault(key, "word_" + key)));
        row.SetText("stateLbl", unmet ?? (state.Length > 0 ? Text(state) : ""));
        row.RunClock("clock", unmet is null ? until - Now : 0);
        row.SetActive("Point",
            key is "ARENA" or "CROSS_ARENA"
                && Player.GetActivityController().GetRedPointCount(RED_POINT_TYPE.ARENA) > 0);
        row.ShowSampleRewards(key);
        button.SetActive(entrance.Open != null);
        button.SetListener(unmet != null ? () => ShowMessage(unmet, true) : () =>
        {
            entrance.Open?.Invoke();
            if (key == EventEntrance.Expedition)
                CloseUI();
        });
        if (key == "CROSS_ARENA")
            GuideActionManager.ForceAddClickRect("btn_activities_arena", button);
        if (key == m_show_arrow)
        {
            ArrowManager.ShowArrowAtObj(button, ArrowDirection.RIGHT, "", 0, null);
            m_show_arrow = "";
        }
    }
}
