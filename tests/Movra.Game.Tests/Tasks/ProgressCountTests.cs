using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;
using Movra.Server;
using static Movra.Game.ZubCityController;

namespace Movra.Game.Tests.Tasks;

/// <summary>
/// Performs every action that tasks and events count, and checks after each one that the client shows the same progress
/// as the server.
/// </summary>
public sealed class ProgressCountTests() : ClockTest("""
    {"lord":{"equip_on":null,"equip_bag":null},"techView":{"tech":{"BUILDERS":3}},"alchemy_data":{"1":{"id":"ESSENCE1"}},
     "bagView":{"item_list":{"MEDAL1":30,"SPD2":5,"ROSES":20,"SHIP":20,"CALL_REEL2":20,"BS1":9,"LMAT2_1":9,"LMAT4_1":9}},
     "soldier_list":{"S1":{"soldier_id":"S1","sum":9000,"curnum":9000,"hurt":0},"S2":{"soldier_id":"S2","sum":50,"curnum":30,"hurt":20}}}
    """, "late", Midnight)
{
    private const int Hour = 3600;

    /// <summary>
    /// Midnight in UTC, when the test starts. Its steps take hours of game time, and must all happen on the same day.
    /// </summary>
    private const long Midnight = 1_700_006_400;

    private ZubCityController City => Player.GetZubCityController();

    private LoverController Lovers => LoverController.Instance;

    private ZubActivityController Activities => Player.GetZubActivityController();

    private (string Deed, Action Do)[] Steps =>
    [
        ("train", () => City.TrainSoldierBuilding("S1", GetSlotId("B7"), 30, 0, TrainSoldierType.UseDiamond, null)),
        ("heal", () => Player.Need<ZubHospitalController>()
            .TreatHurtSoldier(1, GetSlotId("B17"), JsonTree.Create("S2", 5), null, false)),
        ("trap", () => City.TrainTraps(5, "T1", null, 1)),
        ("harvest", () =>
            AdvanceClockAndRun(Hour, () =>
                City.GetBuildingResource([.. City.BuildingList!.Keys.Select(int.Parse)], null, null))),
        ("build", () => City.BuildingDiamondBuild(GetSlotId("B7"), 0, null)),
        ("study", () => City.ImmediatelyStudyTech(3, "SCHOLARS", GetSlotId("B19"), null)),
        ("spend", () => City.StudyTech(3, "BUILDERS", GetSlotId("B19"), static _ => { })),
        ("spend", () => Player.Need<EquipController>().EquipForging(1, "LEQ1_2_1", null, false)),
        ("speed_up", () =>
        {
            City.UpgradeBuilding("B20", GetSlotId("B20"), 0, null);
            City.AccelBuildingUpgrade("SPD2", 1, GetSlotId("B20"), 15, null);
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
        ("lover_dance", () => Lovers.ReportFirstDance()),
        ("lover_game", () => Lovers.RequestGuessRose("MM1", 1)),

        ("campaign",
            () => Player.GetMainlineController()
                .RushDungeon(Store.GetSubJsonTree("dungeonView.star")!.Keys.First(), 2, null)),
        ("idle_reward", () => Player.Need<GuaJiController>().ShowHangUpReward(null)),
        ("hero_medal", () => Player.GetHeroController().MilitaryCombine("MEDAL2", 1, null)),
        ("draw", () => Player.Need<ZubLotteryController>().Lottery(1, null)),
        ("draw", () => Player.Need<ZubLotteryController>().Lottery(4, null)),
        ("online_reward", () => AdvanceClockAndRun(Hour, () => Activities.TakeRewards(1, null))),
        ("spin", () => Player.Need<ZubDailyActivityController>().LuckyWheelLottery(1, "10", null)),

        ("alliance_chat", () => Player.Need<ChatController>().SendChat(2, "Hail!", null)),
        ("donate", () =>
            Player.GetUnionController()
                .ReqTechDoDonate(ZubUnionController.DonateResources, FindTechForDonation(), "1", null)),
        ("help", () =>
        {
            InTransaction(tx => tx.GetPlayer(1).Alliance!.TryAddNpcRequest());
            Player.GetUnionController().ReqHelpAll(null, false);
        }),

        ("gather", () => March(MARCH_TP.MARCH_TP_COLLECT, CellKind.Resource)),
        ("hunt", () => March(MARCH_TP.MARCH_TP_MONSTER, CellKind.Monster, attackCount: 2)),
        ("lair", () => March(MARCH_TP.MARCH_TP_MASS_PUBLISH, CellKind.Lair, rallySeconds: 300)),
        ("plunder", () => March(MARCH_TP.MARCH_TP_ATK_PLAYER, CellKind.Castle)),

        // The arena comes last, because its battle leaves the city.
        ("arena", () => Player.GetArenaController().GetArenaView(
            view => Player.GetArenaController().AttackPreInfo(
                view.GetSubJsonTreeList("pk_list")[0].GetInt("rank"),
                JsonTree.Parse("""{"1":{"heroidu":"H21","hero_pos":1}}""")!, 1), 1)),
    ];

    [Fact]
    public void The_client_shows_the_servers_progress_after_every_action()
    {
        Player.Need<ZubDailyActivityController>().UpdateDailyActivityView(null);
        List<string> differences = [.. FindDifferences("sign in")];
        foreach (var (deed, step) in Steps)
        {
            var countBefore = CountOnServer(deed);
            step();
            WaitUntil(() => CountOnServer(deed) > countBefore);
            differences.AddRange(CountOnServer(deed) > countBefore
                ? FindDifferences(deed) : [deed + " wasn't counted"]);
        }
        differences.AddRange(InTransaction(tx => FindUntestedDeeds(tx.GetPlayer(1)).ToList()));
        Assert.True(differences.Count == 0, string.Join('\n', differences));
    }

    /// <summary>
    /// Returns a message for each action that a task or event counts, but that no step of the test has performed.
    /// </summary>
    private static IEnumerable<string> FindUntestedDeeds(Server.Player player) =>
        from family in player.Tables["deeds"]
        from goal in family.Value.Members()
        where family.Key != "growth" || player.Tables["task_growth"].Any(task => task.Value.Text("type") == goal.Key)
        let deed = goal.Value.Text("deed")
        where deed != "" && player.GetTally(deed) == 0
        select $"{family.Key} {goal.Key}: nobody did {deed}";

    private void AdvanceClockAndRun(int seconds, Action action)
    {
        Clock.Advance(seconds);
        action();
    }

    private long CountOnServer(string deed) => InTransaction(tx => tx.GetPlayer(1).GetTally(deed));

    /// <summary>Sends an army and waits until it is home again.</summary>
    private void March(MARCH_TP type, CellKind target, int attackCount = -1, int rallySeconds = 0)
    {
        var targetPosition = InTransaction(tx =>
        {
            if (target == CellKind.Castle)
                return tx.Lords.Where("kingdom = 1 AND alliance = 0 AND castle = 7")[0].Place;
            var position = tx.Cells.NearestFreePlace(tx.GetPlayer(1).Place)!.Value;
            tx.Cells.Put(new Cell(position, target, new JsonObject { ["type"] = 1, ["lv"] = 1 }));
            return position;
        });
        // Against monsters, each hero can lead only a few soldiers.
        var army = JsonTree.Create(
            "hero", new List<JsonTree> { JsonTree.Create("k", "H21", "v", "0") },
            "soldier", new List<JsonTree> { JsonTree.Create("k", "S1", "v", attackCount > 0 ? "50" : "2000") });
        Player.GetWorldController().DoReqMarchOut(
            targetPosition.Kingdom, targetPosition.X, targetPosition.Y, type, null, army, null, attackCount,
            rallySeconds, false, null, default, null);
        WaitUntil(() => InTransaction(tx => tx.Marches.Of(1).Count) == 1);
        while (InTransaction(tx => tx.Marches.Of(1).FirstOrDefault()) is { } march)
            Clock.Advance(Math.Max(1, march.End - Now));
    }

    private string FindTechForDonation() =>
        InTransaction(tx => tx.GetPlayer(1).Alliance!.Technologies.Select(static tech => tech.Key)
        .First(tech => tx.GetPlayer(1).Alliance!.CanReceiveDonation(tech, asEnergy: false)));

    private string GetSlotId(string building) => City.GetBuildIduById(building);

    private void WaitUntil(Func<bool> condition)
    {
        for (var i = 0; i < 200 && !condition(); i++)
        {
            Thread.Sleep(5);
            Host.RunFrame(1 / 60f);
        }
    }

    private IEnumerable<string> FindDifferences(string stepName)
    {
        var (clientProgress, serverProgress) = (new SortedSet<string>(), new SortedSet<string>());
        WaitUntil(() => !GlobalManager.requestMgr.isBusy
            && (clientProgress = [.. ReadClientProgress()])
                .SetEquals(serverProgress = [.. InTransaction(tx => ReadServerProgress(tx.GetPlayer(1)).ToList())]));
        return clientProgress.SetEquals(serverProgress) ? []
            : [$"{stepName}: [{string.Join(", ", clientProgress.Except(serverProgress))}], not [{string.Join(", ", serverProgress.Except(clientProgress))}]"];
    }

    /// <summary>Returns the completed growth tasks and the other tasks' progress, as the client shows them.</summary>
    private IEnumerable<string> ReadClientProgress()
    {
        foreach (var id in ConfigManager.Table("task_growth").Keys)
            if (TaskManager.instance.CheckGrowTaskProgress(id) is var (done, target) && done >= target)
                yield return id;
        foreach (var path in (string[])["TaskView.index_arr", "sevenTaskView1.task_info", "sevenTaskView2.task_info"])
            foreach (var count in ListCounts(path,
                JsonNode.Parse((Store.GetSubJsonTree(path) ?? JsonTree.Empty).ToString())))
                yield return count;
        foreach (var (type, data) in Store.GetSubJsonTree("themeActivity.theme_data") ?? JsonTree.Empty)
            if (((JsonTree)data!).GetInt("num") is > 0 and var num)
                yield return $"theme.{type}={num}";
        var dailyActivities = Player.Need<ZubDailyActivityController>();
        foreach (var id in dailyActivities.m_userActivityData.Keys)
            foreach (var goal in dailyActivities.GetGoalProgress(id))
                yield return $"period.{id}.{goal.GetInt("index")}={goal.GetInt("hasNum")}";
    }

    /// <summary>Returns the completed growth tasks and the other tasks' progress, as the server sends them.</summary>
    private static IEnumerable<string> ReadServerProgress(Server.Player player)
    {
        foreach (var (id, row) in player.Tables["task_growth"])
            if (GrowthTasks.IsDone(player, row!.AsObject()))
                yield return id;
        var daily = new JsonObject();
        new DailyTasks(player).FillView(daily);
        foreach (var count in ListCounts("TaskView.index_arr", daily["index_arr"]))
            yield return count;
        for (var flag = 1; flag <= 2; flag++)
            foreach (var count in ListCounts($"sevenTaskView{flag}.task_info",
                SevenDays.View(player, flag)["task_info"]))
                yield return count;
        foreach (var (type, data) in Themes.View(player)["theme_data"].Members())
            if (data.Int("num") is > 0 and var num)
                yield return $"theme.{type}={num}";
        foreach (var activity in PeriodEvents.View(player)["userActivityData"]!.AsArray())
            foreach (var goal in activity!["index_arr"]!.AsArray())
                yield return $"period.{activity["activityId"]}.{goal.Int("index")}={goal.Int("hasNum")}";
    }

    private static IEnumerable<string> ListCounts(string path, JsonNode? node) => node is JsonObject tree
        ? tree.SelectMany(member => ListCounts($"{path}.{member.Key}", member.Value))
        : $"{node}" is "0" or "" ? [] : [$"{path}={node}"];
}
