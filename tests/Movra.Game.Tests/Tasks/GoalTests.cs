using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;
using Movra.Server;
using static Movra.Game.ZubCityController;

namespace Movra.Game.Tests.Tasks;

/// <summary>After everything that a goal counts, the client has to know at once what the server would grant.</summary>
public sealed class GoalTests() : ClockTest("""
    {"lord":{"equip_on":null,"equip_bag":null},"techView":{"tech":{"BUILDERS":3}},"alchemy_data":{"1":{"id":"ESSENCE1"}},
     "bagView":{"item_list":{"MEDAL1":30,"SPD2":5,"ROSES":20,"SHIP":20,"CALL_REEL2":20,"BS1":9,"LMAT2_1":9,"LMAT4_1":9}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":9000,"curnum":9000,"hurt":0},"S2":{"soldier_id":"S2","sum":50,"curnum":30,"hurt":20}}}
    """, "late", Midnight)
{
    private const int Hour = 3600;

    /// <summary>The tasks of a day need hours.</summary>
    private const long Midnight = 1_700_006_400;

    private ZubCityController City => Player.GetZubCityController();

    private LoverController Lovers => LoverController.Instance;

    private ZubActivityController Activities => Player.GetZubActivityController();

    private (string Deed, Action Do)[] Steps =>
    [
        ("train", () => City.TrainSoldierBuilding("S1", Slot("B7"), 30, 0, TrainSoldierType.UseDiamond, null)),
        ("heal", () => Player.Need<ZubHospitalController>()
            .TreatHurtSoldier(1, Slot("B17"), JsonTree.Create("S2", 5), null, false)),
        ("trap", () => City.TrainTraps(5, "T1", null, 1)),
        ("harvest", () =>
            After(Hour, () => City.GetBuildingResource([.. City.BuildingList!.Keys.Select(int.Parse)], null, null))),
        ("build", () => City.BuildingDiamondBuild(Slot("B7"), 0, null)),
        ("study", () => City.ImmediatelyStudyTech(3, "SCHOLARS", Slot("B19"), null)),
        ("spend", () => City.StudyTech(3, "BUILDERS", Slot("B19"), static _ => { })),
        ("spend", () => Player.Need<EquipController>().EquipForging(1, "LEQ1_2_1", null, false)),
        ("speed_up", () =>
        {
            City.UpgradeBuilding("B20", Slot("B20"), 0, null);
            City.AccelBuildingUpgrade("SPD2", 1, Slot("B20"), 15, null);
        }),
        ("city_buff", () => City.UseMainCityBuff("ARMYATK_24", null)),
        ("alchemy", () => City.AlchemyRun(1, null)),
        ("ship", () => City.GetBoatView(boat => City.BoatShopBuy(boat.GetSubJsonTree("normal")!.Keys.First(), null))),
        ("rename", () => UIStrongestUnionChangeName.Show(UIStrongestUnionChangeName.LordName, "CN1")),
        ("rename", () => City.ChangeLordName("Aldous", null)),
        ("enter_map", () => Player.GetTaskController().SetGrowthTask(TASK_SUB_TYPE.Enter_Kingdom)),

        ("lover_search", () => Lovers.RequestFindOne()),
        ("lover_search", () => Lovers.RequestFindAll()),
        ("lover_visit", () => Lovers.RequestCallOne("MM1")),
        ("lover_visit", () => Lovers.RequestCallRand()),
        ("lover_dance", () => Lovers.MarkDance()),
        ("lover_game", () => Lovers.RequestGuessRose("MM1", 1)),

        ("campaign",
            () => Player.GetMainlineController()
                .RushDungeon(Store.GetSubJsonTree("dungeonView.star")!.Keys.First(), 2, null)),
        ("idle_reward", () => Player.Need<GuaJiController>().ShowHangUpReward(null)),
        ("hero_medal", () => Player.GetHeroController().MilitaryCombine("MEDAL2", 1, null)),
        ("draw", () => Player.Need<ZubLotteryController>().Lottery(1, null)),
        ("draw", () => Player.Need<ZubLotteryController>().Lottery(4, null)),
        ("online_reward", () => After(Hour, () => Activities.TakeRewards(1, null))),
        ("spin", () => Player.Need<ZubDailyActivityController>().LuckyWheelLottery(1, "10", null)),

        ("alliance_chat", () => Player.Need<ChatController>().SendChat(2, "Hail!", null)),
        ("donate", () =>
            Player.GetUnionController().ReqTechDoDonate(ZubUnionController.DonateResources, OpenTech(), "1", null)),
        ("help", () =>
        {
            InTransaction(tx => tx.PlayerOf(1).Alliance!.AskAsNpc());
            Player.GetUnionController().ReqHelpAll(null, false);
        }),

        ("gather", () => March(MARCH_TP.MARCH_TP_COLLECT, CellKind.Resource)),
        ("hunt", () => March(MARCH_TP.MARCH_TP_MONSTER, CellKind.Monster, strikes: 2)),
        ("lair", () => March(MARCH_TP.MARCH_TP_MASS_PUBLISH, CellKind.Lair, wait: 300)),
        ("plunder", () => March(MARCH_TP.MARCH_TP_ATK_PLAYER, CellKind.Castle)),

        // Last, because it leaves the city.
        ("arena", () => Player.GetArenaController().GetArenaView(
            view => Player.GetArenaController().AttackPreInfo(
                view.GetSubJsonTreeList("pk_list")[0].GetInt("rank"),
                JsonTree.Parse("""{"1":{"heroidu":"H21","hero_pos":1}}""")!, 1), 1)),
    ];

    [Fact]
    public void Every_deed_moves_what_the_client_shows_of_its_goals_as_far_as_the_server_counts()
    {
        Player.Need<ZubDailyActivityController>().UpdateDailyActivityView(null);
        List<string> faults = [.. Differences("sign in")];
        foreach (var (deed, step) in Steps)
        {
            var before = Tally(deed);
            step();
            WaitUntil(() => Tally(deed) > before);
            faults.AddRange(Tally(deed) > before ? Differences(deed) : [deed + " wasn't counted"]);
        }
        faults.AddRange(InTransaction(tx => Untried(tx.PlayerOf(1)).ToList()));
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Deeds that a goal counts and no step has done.</summary>
    private static IEnumerable<string> Untried(Server.Player player) =>
        from family in player.Tables["deeds"]
        from goal in family.Value.Members()
        where family.Key != "growth" || player.Tables["task_growth"].Any(task => task.Value.Text("type") == goal.Key)
        let deed = goal.Value.Text("deed")
        where deed != "" && player.Tally(deed) == 0
        select $"{family.Key} {goal.Key}: nobody did {deed}";

    private void After(int seconds, Action then)
    {
        Clock.Advance(seconds);
        then();
    }

    private long Tally(string deed) => InTransaction(tx => tx.PlayerOf(1).Tally(deed));

    /// <summary>Sends an army and waits until it is home again.</summary>
    private void March(MARCH_TP type, CellKind target, int strikes = -1, int wait = 0)
    {
        var place = InTransaction(tx =>
        {
            if (target == CellKind.Castle)
                return tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0].Place;
            var free = tx.Cells.FreeNear(tx.PlayerOf(1).Place)!.Value;
            tx.Cells.Put(new Cell(free, target, new JsonObject { ["type"] = 1, ["lv"] = 1 }));
            return free;
        });
        // Hunters need a hero, who leads only a few.
        var army = JsonTree.Create(
            "hero", new List<JsonTree> { JsonTree.Create("k", "H21", "v", "0") },
            "soldier", new List<JsonTree> { JsonTree.Create("k", "S1", "v", strikes > 0 ? "50" : "2000") });
        Player.GetWorldController().DoReqMarchOut(
            place.Kingdom, place.X, place.Y, type, null, army, null, strikes, wait, false, null, default, null);
        WaitUntil(() => InTransaction(tx => tx.Marches.Of(1).Count) == 1);
        while (InTransaction(tx => tx.Marches.Of(1).FirstOrDefault()) is { } march)
            Clock.Advance(Math.Max(1, march.End - Now));
    }

    private string OpenTech() =>
        InTransaction(tx => tx.PlayerOf(1).Alliance!.Technologies.Select(static tech => tech.Key)
        .First(tech => tx.PlayerOf(1).Alliance!.TakesDonation(tech, asEnergy: false)));

    private string Slot(string building) => City.GetBuildIduById(building);

    private void WaitUntil(Func<bool> outcome)
    {
        for (var i = 0; i < 200 && !outcome(); i++)
        {
            Thread.Sleep(5);
            Host.RunFrame(1 / 60f);
        }
    }

    private IEnumerable<string> Differences(string what)
    {
        var (client, server) = (new SortedSet<string>(), new SortedSet<string>());
        WaitUntil(() => !GlobalManager.requestMgr.isBusy
            && (client = [.. Shown()]).SetEquals(server = [.. InTransaction(tx => Granted(tx.PlayerOf(1)).ToList())]));
        return client.SetEquals(server) ? []
            : [$"{what}: [{string.Join(", ", client.Except(server))}], not [{string.Join(", ", server.Except(client))}]"];
    }

    /// <summary>What the client shows.</summary>
    private IEnumerable<string> Shown()
    {
        foreach (var id in ConfigManager.Table("task_growth").Keys)
            if (TaskManager.instance.CheckGrowTaskProgress(id) is var (done, target) && done >= target)
                yield return id;
        foreach (var path in (string[])["TaskView.index_arr", "sevenTaskView1.task_info", "sevenTaskView2.task_info"])
            foreach (var count in Counts(path,
                JsonNode.Parse((Store.GetSubJsonTree(path) ?? JsonTree.Empty).ToString())))
                yield return count;
        foreach (var (type, data) in Store.GetSubJsonTree("themeActivity.theme_data") ?? JsonTree.Empty)
            if (((JsonTree)data!).GetInt("num") is > 0 and var num)
                yield return $"theme.{type}={num}";
        var periods = Player.Need<ZubDailyActivityController>();
        foreach (var id in periods.m_userActivityData.Keys)
            foreach (var goal in periods.Goals(id))
                yield return $"period.{id}.{goal.GetInt("index")}={goal.GetInt("hasNum")}";
    }

    /// <summary>What the server tells whoever opens the screens.</summary>
    private static IEnumerable<string> Granted(Server.Player player)
    {
        foreach (var (id, row) in player.Tables["task_growth"])
            if (GrowthTasks.IsDone(player, row!.AsObject()))
                yield return id;
        var daily = new JsonObject();
        new DailyTasks(player).Show(daily);
        foreach (var count in Counts("TaskView.index_arr", daily["index_arr"]))
            yield return count;
        for (var flag = 1; flag <= 2; flag++)
            foreach (var count in Counts($"sevenTaskView{flag}.task_info", SevenDays.View(player, flag)["task_info"]))
                yield return count;
        foreach (var (type, data) in Themes.View(player)["theme_data"].Members())
            if (data.Int("num") is > 0 and var num)
                yield return $"theme.{type}={num}";
        foreach (var own in PeriodEvents.View(player)["userActivityData"]!.AsArray())
            foreach (var goal in own!["index_arr"]!.AsArray())
                yield return $"period.{own["activityId"]}.{goal.Int("index")}={goal.Int("hasNum")}";
    }

    private static IEnumerable<string> Counts(string path, JsonNode? node) => node is JsonObject tree
        ? tree.SelectMany(member => Counts($"{path}.{member.Key}", member.Value))
        : $"{node}" is "0" or "" ? [] : [$"{path}={node}"];
}
