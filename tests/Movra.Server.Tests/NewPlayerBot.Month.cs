using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

// Playing for weeks: the bot uses everything that the game offers. Unlike in the first days, the server may refuse a
// request, for example because the player can't afford it yet.
internal sealed partial class NewPlayerBot
{
    private static readonly JsonObject s_campaignLevels = TestGame.Table("barrier"),
        s_research = TestGame.Table("kelda_technology"),
        s_daily = TestGame.Table("task_daily"), s_chests = TestGame.Table("task_daily_reward"),
        s_heroes = TestGame.Table("hero"), s_stones = TestGame.Table("hero_soulstone"),
        s_levelRewards = TestGame.Table("barrier_reward"),
        s_stars = TestGame.Table("hero_star"), s_elite = TestGame.Table("barrier_elite"),
        s_allianceResearch = TestGame.Table("union_technology");

    /// <summary>The number of times that each action has succeeded, or 0 if it has always been refused.</summary>
    public SortedDictionary<string, int> Successes { get; } = [];

    /// <summary>The player's data as the bot last loaded it.</summary>
    public JsonNode Data => _data;

    public IEnumerable<string> Tasks => _data.At("task_data.grow_task").Members().Select(task => task.Key);

    public int CampaignLevel => s_campaignLevels[_data.Text("dungeonView.dungeon")].Int("sort");

    public IEnumerable<(string Id, int Level)> Team =>
        _data.At("heroView.had").Members().Select(hero => (hero.Key, hero.Value.Int("lv")))
            .OrderByDescending(hero => hero.Item2).Take(5);

    /// <summary>Does everything that is possible in one visit to the game.</summary>
    public async Task PlayVisit(bool isFirstOfDay)
    {
        if (isFirstOfDay)
            await game.Client.LogIn("device-1");
        while (await TryAct() || CurrentTask == null
            && (await FinishConstruction() || await CollectResources() || await UpgradeCastle()))
        {
        }
        foreach (var task in Tasks.Where(task => task != CurrentTask))
            if (!await Try("TaskAction.getTaskRewardH5", ("id", task)))
                await DoOtherTask(s_tasks[task]!);
        await Research();
        await Train();
        if (isFirstOfDay)
        {
            await SupportAlliance();
            await ConquerIslands();
            await RaiseHeroes();
            await FightCampaign();
        }
        await HuntOrGather(isFirstOfDay);
        if (isFirstOfDay)
            await TakeDailyRewards();
    }

    /// <summary>
    /// Upgrades the castle, or a building that the castle's next level requires. Used when all building tasks are done.
    /// </summary>
    private async Task<bool> UpgradeCastle()
    {
        if (BusyQueues.FirstOrDefault() is { } running)
            return await SpeedUp(running);
        var slot = "1";
        while (NextLevel(slot).At("need_build").Amounts()
            .FirstOrDefault(need => Slots(need.Id).Max(Level) < need.Amount).Id is { } type)
            slot = Slots(type).MaxBy(Level)!;
        return await Upgrade(slot);
    }

    /// <summary>
    /// Works on a task that isn't about buildings, unless the bot does what it requires anyway. The numbers are the
    /// types of tasks in the table "deeds".
    /// </summary>
    private async Task DoOtherTask(JsonNode task)
    {
        var target = task.Text("target");
        switch (task.Int("type"))
        {
            case 7:
                await Try("HeroAction.militarySetAll", ("hero_idu", Team.First().Id));
                break;
            case 16 when Slots("B17").FirstOrDefault() is { } hospital:
                var wounded = _data.At("soldier_list").Members().Select(kind => (kind.Key, kind.Value.Long("hurt")));
                await Try("BuildingAction.cureSoldier",
                    ("build_idu", hospital), ("cure_json", wounded.Where(kind => kind.Item2 > 0).ToTree()));
                break;
            case 18:
                foreach (var (piece, _) in TestGame.Table("lord_eq_advance")
                    .Where(recipe => recipe.Value.Int("grade") == 1
                        && recipe.Value.At("need_item").Amounts().All(need => Owned(need.Id) >= need.Amount)).Take(1))
                    await Try("ItemAction.equipForging", ("eq_id", piece), ("type", 1));
                break;
            case 36:
                await Try("LordAction.studyGenius", ("genius_id", target));
                break;
            case 37:
                await Try("LordAction.changeName", ("name", "Thrifty"));
                break;
            case 38 or 55:
                await Try("TaskAction.setGrowthTask", ("type", task.Int("type")));
                break;
            case 44:
                await Try("BuildingAction.trainTraps", ("id", target), ("num", task.Int("target_num")));
                break;
            case 45:
                await Try("LadyAction.FindOne");
                break;
            case 46 or 56:
                await Try("LadyAction.checkNewLady");
                await Try("LadyAction.CallRand");
                foreach (var (child, record) in _data.At("ladyInfo.OffspringList").Members().Take(1))
                {
                    if (record.Text("OffspringName") == "")
                        await Try("OffspringAction.Naming", ("OffspringId", child), ("OffspringName", "Robin"));
                    while (await Try("OffspringAction.Train", ("OffspringId", child)))
                    {
                    }
                }
                break;
            case 54:
                await Send(MarchType.Rally, CellKind.Lair, level: 1);
                break;
        }
    }

    /// <summary>
    /// Starts research that a task asks for. If there is none, starts the shortest available research.
    /// </summary>
    private async Task Research()
    {
        if (Slots("B19").FirstOrDefault() is not { } institute || City[institute].Long("end_time") > game.Now)
            return;
        var open = s_research.SelectMany(tree => tree.Value.Members())
            .Select(study => (Id: study.Key, Row: study.Value![$"{Known(study.Key) + 1}"]))
            .Where(study => study.Row != null && study.Row.Int("up_need_buildlv") <= Level(institute)
                && study.Row["need_tech"].Amounts().All(need => Known(need.Id) >= need.Amount));
        foreach (var (id, _) in open.OrderBy(study => !IsTaskTarget(study.Id))
            .ThenBy(study => study.Row.Long("need_time")).Take(1))
            await Try("BuildingAction.studyTech", ("build_idu", institute), ("tech_id", id));

        int Known(string study) => _data.Int("techView.tech." + study);
    }

    /// <summary>
    /// Trains the soldiers that a task asks for. Without such a task, only the barracks "B7" trains soldiers, of the
    /// best available kind.
    /// </summary>
    private async Task Train()
    {
        foreach (var (slot, barracks) in City.Where(building => Level(building.Key) > 0))
        {
            var effect = s_buildings.At($"{barracks.Text("build_id")}.{Level(slot)}.effect");
            var kinds = (effect?["soldier_id"] as JsonArray ?? []).Select(kind => $"{kind}").ToList();
            if (barracks!["train"] != null && !await Try("BuildingAction.finishTrain", ("build_idu", slot)))
                continue;
            if ((kinds.Find(IsTaskTarget) ?? (barracks.Text("build_id") == "B7" ? kinds[^1] : null)) is { } soldier)
                await Try("BuildingAction.trainSoldier",
                    ("build_idu", slot), ("soldier_id", soldier), ("num_soldier", effect.Int("every_soldier_limit")));
        }
    }

    private async Task SupportAlliance()
    {
        if (_data.Int("group.gid") == 0)
            await Try("GroupAction.join", ("gid", 2));
        foreach (var (study, _) in s_allianceResearch.SelectMany(tree => tree.Value.Members()))
            if (await Try("GroupAction.doDonate", ("tech_id", study), ("type", 1)))
                break;
        foreach (var queue in BusyQueues)
            await Try("GroupAction.askGroupHelp", ("type", 1), ("build_idu", queue.Text("build_idu")));
    }

    private async Task ConquerIslands()
    {
        var passed = _data.Int("highAttack.pass");
        while (await Try("HighAttackAction.stat", ("id", passed + 1), ("status", 1)))
            passed++;
        await Try("HighAttackAction.reward", ("id", _data.At("highAttack.rewardFlag").Members().Count() + 1));
    }

    private async Task RaiseHeroes()
    {
        await Try("AttackAction.getGjBoxReward");
        await Try("FeedAction.lottery", ("type", 3));
        foreach (var (hero, row) in s_heroes.Where(hero =>
            s_stones.ContainsKey(hero.Key) && _data.At("heroView.had." + hero.Key) == null))
            if (Owned(row.Text("soulstone")) >= s_stones.Int($"{hero}.{row.Int("quality")}.{row.Int("star")}"))
                await Try("HeroAction.summonHero", ("hero_id", hero));
        for (var left = Owned("CALL_REEL2"); left > 0; left--)
            await Try("FeedAction.lottery", ("type", 3));
        foreach (var (item, _) in ItemsWith("lord_exp"))
            await Try("ItemAction.useAllItem", ("itemId", item), ("itemNum", Owned(item)));
        _data = await game.Player();
        foreach (var (hero, level) in Team.Reverse())
        {
            var (record, row) = (_data.At("heroView.had." + hero), s_heroes[hero]);
            if (hero == Team.Last().Id)
                await CollectSoulStones(hero);
            var grows = record.Int("star") < Hero.MaxStar
                ? await Try("HeroAction.lvUpStar", ("hero_idu", hero))
                : await Try("HeroAction.breachHero", ("hero_id", hero), ("type", 2));
            var limit = s_stars.Int($"{row.Int("grade")}.{record.Int("quality")}.{record.Int("star")}.lv_limit");
            for (var more = Math.Min(8, limit + (grows ? 2 : 0) - level); more > 0; more /= 2)
                if (await Try("HeroAction.UpLv", ("heroId", hero), ("lv", level + more)))
                    break;
        }
        _data = await game.Player();
    }

    /// <summary>
    /// Spends stamina on campaign levels that can drop the hero's soul stones, and exchanges universal stones for this
    /// hero's.
    /// </summary>
    private async Task CollectSoulStones(string hero)
    {
        var stone = s_heroes[hero].Text("soulstone");
        foreach (var (level, _) in s_levelRewards.Where(level =>
            level.Value.At("reward").Members().Any(drop => drop.Value.Text("item") == stone))
            .Where(level => s_campaignLevels[level.Key.Replace("BRE", "BR")].Int("sort") <= CampaignLevel)
            .OrderByDescending(level => level.Value.Int("P_win")))
        {
            if (_data.Int("dungeonView.star." + level) == 0)
                await WinLevel(level, s_elite[level].Int("level"));
            await Try("AttackAction.rushDungeon", ("index", level), ("times", 3));
        }
        if (Owned("HEROS1") > 0)
            await Try("HeroAction.herosExchang", ("id", "HEROS1"), ("item_id", stone), ("num", Owned("HEROS1")));
    }

    private async Task FightCampaign()
    {
        foreach (var (id, level) in s_campaignLevels.Where(row => row.Value.Int("sort") > CampaignLevel)
            .OrderBy(row => row.Value.Int("sort")))
        {
            if (!await WinLevel(id, level.Int("level")))
                break;
            if (level.Int("section") == 10 && await Try("AttackAction.getBossReward", ("index", id)))
                await Do("AttackAction.updateChapterFlag");
        }
    }

    /// <summary>
    /// Wins a campaign level if the team's average level is at least the enemy's. Clients fight the battles, so the bot
    /// only reports a victory.
    /// </summary>
    private async Task<bool> WinLevel(string level, int enemy)
    {
        var team = new JsonObject();
        foreach (var (hero, _) in Team)
            team[$"{team.Count}"] = new JsonObject { ["heroidu"] = hero, ["hero_pos"] = -1 };
        return enemy <= Team.Average(hero => hero.Level)
            && await Try("AttackAction.attackPreInfo", ("index", level), ("form_json", team))
            && await Do("AttackAction.attack1", ("index", level), ("attack_json", """{"winner":1}"""));
    }

    private async Task HuntOrGather(bool hunts)
    {
        if (hunts)
        {
            var asked = Tasks.Select(task => s_tasks[task])
                .FirstOrDefault(task => task.Int("type") == 51)?.Int("target_state");
            await Send(MarchType.Hunt, CellKind.Monster, Math.Clamp(_data.Int("monster_lock_lv"), 1, asked ?? 3));
        }
        else
            await Send(MarchType.Gather, CellKind.Resource, level: 0, type: IsTaskTarget("R") ? 1 : 2);
    }

    /// <summary>Sends the largest possible army to the nearest target of the given kind.</summary>
    private async Task Send(MarchType march, CellKind kind, int level, int type = 0)
    {
        var heroes = Team.Take(s_buildings.Int($"B1.{CastleLevel}.effect.hero_limit")).Select(hero => hero.Id).ToList();
        var (home, army) = game.InTransaction(tx => tx.PlayerOf(1) is var lord && march == MarchType.Hunt
            ? (lord.Place, Army.FromSpareSoldiers(lord,
                heroes.Count * tx.Tables["kelda_rule"].Long("heros_soldiers")) with { Heroes = heroes })
            : (lord.Place, Army.FromSpareSoldiers(lord, lord.ArmyLimit)));
        var found = await game.Ok("WorldwarAction.findPos",
            ("k", home.Kingdom), ("x", home.X), ("y", home.Y), ("map_tp", (int)kind), ("map_lv", level),
            ("map_id", type));
        var order = new JsonObject
        {
            ["k"] = home.Kingdom, ["x"] = found.Int("pos.x"), ["y"] = found.Int("pos.y"), ["tp"] = (int)march,
            ["formation"] = army.Formation(), ["atkNum"] = 10, ["lastTime"] = 300,
        };
        using (var socket = await MarchTests.Connect(game))
        {
            var reply = await MarchTests.Request(socket, MarchTests.ReqMarchOut, order.ToJsonString());
            CountSuccess($"{march}", reply.Text("code") == "");
        }
        // Waits until the server has noticed that the socket is closed. Otherwise NPCs would act when time passes, as
        // they do while a player is connected.
        while (game.InTransaction(tx => tx.Services.Sockets.IsConnected(1)))
            await Task.Delay(1);
    }

    private async Task TakeDailyRewards()
    {
        await Try("FeedAction.getAccumulateReward", ("type", 1));
        var view = await game.Ok("DailyTaskAction.TaskView");
        var score = view.Int("score");
        foreach (var (id, task) in s_daily.Where(task => view.Int("index_arr." + task.Key) >= task.Value.Int("num")))
            if (await Try("DailyTaskAction.getDailyTaskReward", ("index", id)))
                score += task.Int("score");
        foreach (var (id, _) in s_chests.Where(chest => chest.Value.Int("score") <= score))
            await Try("DailyTaskAction.openBox", ("index", id));
    }

    private bool IsTaskTarget(string target) => Tasks.Any(task => s_tasks[task].Text("target") == target);

    private async Task<bool> Try(string action, params (string, object)[] fields) =>
        CountSuccess(action, (await game.Client.Call(action, fields)).Text("msg") == "ok");

    private bool CountSuccess(string action, bool hasSucceeded)
    {
        Successes[action] = Successes.GetValueOrDefault(action) + (hasSucceeded ? 1 : 0);
        return hasSucceeded;
    }
}
