/*
 * Adds whole visits to the bot. PlayVisit repeats TryAct until nothing more can be built, then
 * handles other tasks, research, training and a march; alliance, islands, heroes, campaign and
 * daily rewards come only on the first visit of a day. The steps choose their requests from
 * _playerData and the game's tables, so they see the state of the last load, not the effect of
 * requests sent since. TryAct and ImproveHeroes reload it. Requests that may be refused go through
 * TryRequest, which records the outcome in SuccessCounts.
 */
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

// Plays for weeks with most of the game's features. The server may refuse many of these requests, for example because
// the player can't afford something yet.
internal sealed partial class NewPlayerBot
{
    private static readonly JsonObject s_campaignLevels = TestGame.Table("barrier"),
        s_technologies = TestGame.Table("kelda_technology"),
        s_dailyTasks = TestGame.Table("task_daily"), s_dailyChests = TestGame.Table("task_daily_reward"),
        s_heroes = TestGame.Table("hero"), s_soulStones = TestGame.Table("hero_soulstone"),
        s_levelRewards = TestGame.Table("barrier_reward"),
        s_heroStars = TestGame.Table("hero_star"), s_eliteLevels = TestGame.Table("barrier_elite"),
        s_allianceTechnologies = TestGame.Table("union_technology");

    /// <summary>How often each action and each kind of march has succeeded. 0 means always refused.</summary>
    public SortedDictionary<string, int> SuccessCounts { get; } = [];

    /// <summary>The player's data as the bot last loaded it.</summary>
    public JsonNode PlayerData => _playerData;

    public IEnumerable<string> TaskIds => _playerData.At("task_data.grow_task").Members().Select(task => task.Key);

    /// <summary>
    /// The position of the player's current level in the campaign's order. Levels are compared by
    /// this "sort" number, not by their ids.
    /// </summary>
    public int CampaignLevel => s_campaignLevels[_playerData.Text("dungeonView.dungeon")].Int("sort");

    /// <summary>
    /// The five heroes with the highest levels, strongest first. Evaluated anew on each use, so it
    /// changes when _playerData is reloaded.
    /// </summary>
    public IEnumerable<(string Id, int Level)> Team =>
        _playerData.At("heroView.had").Members().Select(hero => (hero.Key, hero.Value.Int("lv")))
            .OrderByDescending(hero => hero.Item2).Take(5);

    /// <summary>Does everything that is possible in one visit to the game.</summary>
    public async Task PlayVisit(bool isFirstOfDay)
    {
        if (isFirstOfDay)
            await game.Client.LogIn("device-1");
        // "&&" binds more tightly than "||": the second half runs only when TryAct did nothing and
        // no building task is left. While such a task exists, a false from TryAct ends the loop.
        // TryAct reloads the data on each pass, also when it returns false, so the other steps
        // work on fresh data.
        while (await TryAct() || CurrentTask == null
            && (await FinishConstruction() || await CollectResources() || await UpgradeCastle()))
        {
        }
        // Claims first and acts only if the claim is refused. What DoOtherTask achieves is
        // therefore rewarded on a later visit. The current building task is left to TryAct.
        foreach (var task in TaskIds.Where(task => task != CurrentTask))
            if (!await TryRequest("TaskAction.getTaskRewardH5", ("id", task)))
                await DoOtherTask(s_tasks[task]!);
        await Research();
        await Train();
        if (isFirstOfDay)
        {
            await SupportAlliance();
            await ConquerIslands();
            // Has to precede the campaign, because WinLevel compares the team's average level with
            // the enemy's and ImproveHeroes ends by reloading the heroes.
            await ImproveHeroes();
            await FightCampaign();
        }
        await SendHuntersOrGatherers(isFirstOfDay);
        // Comes last so that the day's earlier requests can count towards the daily tasks.
        if (isFirstOfDay)
            await TakeDailyRewards();
    }

    /// <summary>
    /// Upgrades the castle, or first a building that the castle's next level requires. While construction is under way,
    /// only speeds it up.
    /// </summary>
    private async Task<bool> UpgradeCastle()
    {
        if (BusyQueues.FirstOrDefault() is { } busyQueue)
            return await SpeedUp(busyQueue);
        // Starts at the castle and follows unmet requirements down. If the castle needs a building
        // at level 5 whose best one has level 4, the search moves there; if that one's next level
        // needs something else first, it moves on. It ends at a building with no unmet
        // requirement, when FirstOrDefault yields a default tuple with a null Id. Required types
        // must already stand in the city, since Max throws on an empty sequence.
        var slot = "1";
        while (FindNextLevel(slot).At("need_build").Amounts()
            .FirstOrDefault(requirement => FindSlots(requirement.Id).Max(GetLevel) < requirement.Amount).Id is { } type)
            slot = FindSlots(type).MaxBy(GetLevel)!;
        return await Upgrade(slot);
    }

    /// <summary>
    /// Does what a task requires, except for building tasks and tasks that the bot completes anyway. The numbers are
    /// the types of tasks in the table "deeds".
    /// </summary>
    private async Task DoOtherTask(JsonNode task)
    {
        var target = task.Text("target");
        switch (task.Int("type"))
        {
            case 7:
                await TryRequest("HeroAction.militarySetAll", ("hero_idu", Team.First().Id));
                break;
            // Without a "B17" building the case doesn't match, and the task is left for a later
            // visit.
            case 16 when FindSlots("B17").FirstOrDefault() is { } hospital:
                var wounded =
                    _playerData.At("soldier_list").Members().Select(kind => (kind.Key, kind.Value.Long("hurt")));
                await TryRequest("BuildingAction.cureSoldier",
                    ("build_idu", hospital), ("cure_json", wounded.Where(kind => kind.Item2 > 0).ToTree()));
                break;
            case 18:
                // Forges at most one piece: the first recipe of grade 1 for which the player owns
                // all ingredients in full.
                foreach (var (piece, _) in TestGame.Table("lord_eq_advance")
                    .Where(recipe => recipe.Value.Int("grade") == 1
                        && recipe.Value.At("need_item").Amounts()
                            .All(ingredient => CountOwned(ingredient.Id) >= ingredient.Amount)).Take(1))
                    await TryRequest("ItemAction.equipForging", ("eq_id", piece), ("type", 1));
                break;
            case 36:
                await TryRequest("LordAction.studyGenius", ("genius_id", target));
                break;
            case 37:
                await TryRequest("LordAction.changeName", ("name", "Thrifty"));
                break;
            case 38 or 55:
                await TryRequest("TaskAction.setGrowthTask", ("type", task.Int("type")));
                break;
            case 44:
                await TryRequest("BuildingAction.trainTraps", ("id", target), ("num", task.Int("target_num")));
                break;
            case 45:
                await TryRequest("LadyAction.FindOne");
                break;
            case 46 or 56:
                await TryRequest("LadyAction.checkNewLady");
                await TryRequest("LadyAction.CallRand");
                // The list stems from the last load, so whatever the two requests above change is
                // seen only on a later visit. Only the first child is looked after.
                foreach (var (child, record) in _playerData.At("ladyInfo.OffspringList").Members().Take(1))
                {
                    if (record.Text("OffspringName") == "")
                        await TryRequest("OffspringAction.Naming", ("OffspringId", child), ("OffspringName", "Robin"));
                    // Trains until the server refuses, which is the loop's only end.
                    while (await TryRequest("OffspringAction.Train", ("OffspringId", child)))
                    {
                    }
                }
                break;
            case 54:
                await SendArmy(MarchType.Rally, CellKind.Lair, level: 1);
                break;
        }
    }

    /// <summary>
    /// Starts research that a task asks for. If there is none, starts the shortest available research.
    /// </summary>
    private async Task Research()
    {
        // An institute that is busy can't take another study, so nothing is requested until its
        // end time has passed.
        if (FindSlots("B19").FirstOrDefault() is not { } institute || Buildings[institute].Long("end_time") > game.Now)
            return;
        // Pairs each technology with the row of its next level: one known at level 3 gets row "4".
        // The row is null after the highest level, which drops the technology. The rest need a
        // sufficient institute level and all prerequisites.
        var available = s_technologies.SelectMany(tree => tree.Value.Members())
            .Select(technology => (Id: technology.Key, Row: technology.Value![$"{GetKnownLevel(technology.Key) + 1}"]))
            .Where(technology => technology.Row != null && technology.Row.Int("up_need_buildlv") <= GetLevel(institute)
                && technology.Row["need_tech"].Amounts()
                    .All(requirement => GetKnownLevel(requirement.Id) >= requirement.Amount));
        // False sorts before true, so the negation puts technologies that a task asks for first.
        // Among equals the shortest study wins, and Take(1) makes the loop run once or not at all.
        foreach (var (id, _) in available.OrderBy(technology => !IsTaskTarget(technology.Id))
            .ThenBy(technology => technology.Row.Long("need_time")).Take(1))
            await TryRequest("BuildingAction.studyTech", ("build_idu", institute), ("tech_id", id));

        int GetKnownLevel(string technology) => _playerData.Int("techView.tech." + technology);
    }

    /// <summary>
    /// Trains the soldiers that a task asks for. Without such a task, only the barracks "B7" trains soldiers, of the
    /// best available kind.
    /// </summary>
    private async Task Train()
    {
        // A building under construction for the first time has level 0 here, because GetLevel
        // doesn't count the level in progress. It has no row in the table yet.
        foreach (var (slot, barracks) in Buildings.Where(building => GetLevel(building.Key) > 0))
        {
            var effect = s_buildings.At($"{barracks.Text("build_id")}.{GetLevel(slot)}.effect");
            var kinds = (effect?["soldier_id"] as JsonArray ?? []).Select(kind => $"{kind}").ToList();
            // Earlier soldiers must be collected before new ones can be trained. If that is
            // refused, for example because training still runs, the slot is skipped.
            if (barracks!["train"] != null && !await TryRequest("BuildingAction.finishTrain", ("build_idu", slot)))
                continue;
            // A kind that a task wants takes precedence. Otherwise "B7" trains the last kind in
            // its list, which must not be empty, and other buildings train nothing.
            if ((kinds.Find(IsTaskTarget) ?? (barracks.Text("build_id") == "B7" ? kinds[^1] : null)) is { } soldier)
                await TryRequest("BuildingAction.trainSoldier",
                    ("build_idu", slot), ("soldier_id", soldier), ("num_soldier", effect.Int("every_soldier_limit")));
        }
    }

    private async Task SupportAlliance()
    {
        if (_playerData.Int("group.gid") == 0)
            await TryRequest("GroupAction.join", ("gid", 2));
        // Tries one technology after another until a donation is accepted, so there is at most one
        // donation a day.
        foreach (var (technology, _) in s_allianceTechnologies.SelectMany(tree => tree.Value.Members()))
            if (await TryRequest("GroupAction.doDonate", ("tech_id", technology), ("type", 1)))
                break;
        foreach (var queue in BusyQueues)
            await TryRequest("GroupAction.askGroupHelp", ("type", 1), ("build_idu", queue.Text("build_idu")));
    }

    private async Task ConquerIslands()
    {
        // Island ids count up from 1, so the next one is the number conquered plus 1. The local
        // counter advances with each success, because _playerData isn't reloaded in between.
        var conquered = _playerData.Int("highAttack.pass");
        while (await TryRequest("HighAttackAction.stat", ("id", conquered + 1), ("status", 1)))
            conquered++;
        // Asks for one reward per day, the one after those already flagged: with 4 flags it
        // requests id 5.
        await TryRequest("HighAttackAction.reward",
            ("id", _playerData.At("highAttack.rewardFlag").Members().Count() + 1));
    }

    private async Task ImproveHeroes()
    {
        await TryRequest("AttackAction.getGjBoxReward");
        await TryRequest("FeedAction.lottery", ("type", 3));
        // Looks only at heroes that can be summoned with soul stones and that the player doesn't
        // have. The price depends on the quality and star the hero starts with.
        foreach (var (hero, row) in s_heroes.Where(hero =>
            s_soulStones.ContainsKey(hero.Key) && _playerData.At("heroView.had." + hero.Key) == null))
            if (CountOwned(row.Text("soulstone")) >= s_soulStones.Int($"{hero}.{row.Int("quality")}.{row.Int("star")}"))
                await TryRequest("HeroAction.summonHero", ("hero_id", hero));
        // The number of reels is read once and counted down here, since CountOwned would keep
        // returning the old number until the next load.
        for (var remaining = CountOwned("CALL_REEL2"); remaining > 0; remaining--)
            await TryRequest("FeedAction.lottery", ("type", 3));
        foreach (var (item, _) in FindItemsWith("lord_exp"))
            await TryRequest("ItemAction.useAllItem", ("itemId", item), ("itemNum", CountOwned(item)));
        // Newly won heroes and items must be visible before the team is chosen.
        _playerData = await game.GetPlayerData();
        // Goes from the weakest of the five to the strongest. There is no reload inside the loop,
        // so Team.Last() stays the same hero, and soul stones are collected for the weakest only.
        foreach (var (hero, level) in Team.Reverse())
        {
            var (record, row) = (_playerData.At("heroView.had." + hero), s_heroes[hero]);
            if (hero == Team.Last().Id)
                await CollectSoulStones(hero);
            // Stars come first; a hero with the maximum number of stars is advanced by a breach
            // instead.
            var isImproved = record.Int("star") < Hero.MaxStar
                ? await TryRequest("HeroAction.lvUpStar", ("hero_idu", hero))
                : await TryRequest("HeroAction.breachHero", ("hero_id", hero), ("type", 2));
            // The limit belongs to the star and quality the record had before the request above,
            // as the record isn't reloaded.
            var levelLimit =
                s_heroStars.Int($"{row.Int("grade")}.{record.Int("quality")}.{record.Int("star")}.lv_limit");
            // Tries big steps first and halves them on refusal: with limit 20 and level 15 it asks
            // for 5 levels, then 2, then 1. Eight is the most per day. A successful improvement
            // adds 2 to the old limit, and a hero at the limit yields 0 and no request.
            for (var levels = Math.Min(8, levelLimit + (isImproved ? 2 : 0) - level); levels > 0; levels /= 2)
                if (await TryRequest("HeroAction.UpLv", ("heroId", hero), ("lv", level + levels)))
                    break;
        }
        _playerData = await game.GetPlayerData();
    }

    /// <summary>
    /// Spends stamina on campaign levels that can drop the hero's soul stones, and exchanges universal stones for this
    /// hero's.
    /// </summary>
    private async Task CollectSoulStones(string hero)
    {
        var soulStone = s_heroes[hero].Text("soulstone");
        // Keeps levels whose rewards include the stone and that the campaign has already reached,
        // which is looked up by turning the id's "BRE" into "BR". Levels with the highest "P_win"
        // are tried first.
        foreach (var (level, _) in s_levelRewards.Where(level =>
            level.Value.At("reward").Members().Any(drop => drop.Value.Text("item") == soulStone))
            .Where(level => s_campaignLevels[level.Key.Replace("BRE", "BR")].Int("sort") <= CampaignLevel)
            .OrderByDescending(level => level.Value.Int("P_win")))
        {
            // A level without stars has to be won before it can be rushed. The outcome isn't
            // checked: after a defeat the rush request is simply refused.
            if (_playerData.Int("dungeonView.star." + level) == 0)
                await WinLevel(level, s_eliteLevels[level].Int("level"));
            await TryRequest("AttackAction.rushDungeon", ("index", level), ("times", 3));
        }
        // Exchanges as many as the last load showed, so stones won just now wait for the next day.
        if (CountOwned("HEROS1") > 0)
            await TryRequest("HeroAction.herosExchang", ("id", "HEROS1"), ("item_id", soulStone),
                ("num", CountOwned("HEROS1")));
    }

    private async Task FightCampaign()
    {
        // Takes the levels beyond the current one in order and stops at the first that can't be
        // won.
        foreach (var (id, level) in s_campaignLevels.Where(row => row.Value.Int("sort") > CampaignLevel)
            .OrderBy(row => row.Value.Int("sort")))
        {
            if (!await WinLevel(id, level.Int("level")))
                break;
            // The chapter flag is updated only once the boss reward of the tenth section has been
            // granted.
            if (level.Int("section") == 10 && await TryRequest("AttackAction.getBossReward", ("index", id)))
                await Request("AttackAction.updateChapterFlag");
        }
    }

    /// <summary>
    /// Wins a campaign level if the team's average level is at least the enemy's. Clients fight the battles, so the bot
    /// only reports a victory.
    /// </summary>
    private async Task<bool> WinLevel(string level, int enemyLevel)
    {
        var team = new JsonObject();
        // The keys "0", "1" and so on come from the number of entries before each insertion.
        foreach (var (hero, _) in Team)
            team[$"{team.Count}"] = new JsonObject { ["heroidu"] = hero, ["hero_pos"] = -1 };
        // The order matters: the server is told of the team before the result is reported. A team
        // too weak sends neither request. Average throws without heroes, so the player must have
        // at least one.
        return enemyLevel <= Team.Average(hero => hero.Level)
            && await TryRequest("AttackAction.attackPreInfo", ("index", level), ("form_json", team))
            && await Request("AttackAction.attack1", ("index", level), ("attack_json", """{"winner":1}"""));
    }

    private async Task SendHuntersOrGatherers(bool isHunting)
    {
        if (isHunting)
        {
            // Hunts the highest unlocked level, but no higher than a hunting task asks for, or 3
            // without one. Unlocked level 7 and a task for level 5 give 5. The task's level must
            // be at least 1, or Clamp throws.
            var requiredLevel = TaskIds.Select(task => s_tasks[task])
                .FirstOrDefault(task => task.Int("type") == 51)?.Int("target_state");
            await SendArmy(MarchType.Hunt, CellKind.Monster,
                Math.Clamp(_playerData.Int("monster_lock_lv"), 1, requiredLevel ?? 3));
        }
        else
            await SendArmy(MarchType.Gather, CellKind.Resource, level: 0, resourceType: IsTaskTarget("R") ? 1 : 2);
    }

    /// <summary>Sends the largest possible army to the nearest target of the given kind.</summary>
    private async Task SendArmy(MarchType marchType, CellKind kind, int level, int resourceType = 0)
    {
        var heroes = Team.Take(s_buildings.Int($"B1.{CastleLevel}.effect.hero_limit")).Select(hero => hero.Id).ToList();
        // "is var lord" always matches and only names the player. Hunters take heroes along and
        // bring soldiers in proportion to their number, while other marches go without heroes and
        // fill the army limit.
        var (home, army) = game.InTransaction(tx => tx.GetPlayer(1) is var lord && marchType == MarchType.Hunt
            ? (lord.Place, Army.FromSpareSoldiers(lord,
                heroes.Count * tx.Tables["kelda_rule"].Long("heros_soldiers")) with { Heroes = heroes })
            : (lord.Place, Army.FromSpareSoldiers(lord, lord.ArmyLimit)));
        var target = await game.CallOk("WorldwarAction.findPos",
            ("k", home.Kingdom), ("x", home.X), ("y", home.Y), ("map_tp", (int)kind), ("map_lv", level),
            ("map_id", resourceType));
        var marchRequest = new JsonObject
        {
            ["k"] = home.Kingdom, ["x"] = target.Int("pos.x"), ["y"] = target.Int("pos.y"), ["tp"] = (int)marchType,
            ["formation"] = army.ToFormation(), ["atkNum"] = 10, ["lastTime"] = 300,
        };
        // The socket is needed only for this one request and has to be closed before the wait
        // below, which would otherwise never end.
        using (var socket = await MarchTests.Connect(game))
        {
            var reply = await MarchTests.Request(socket, MarchTests.ReqMarchOut, marchRequest.ToJsonString());
            CountSuccess($"{marchType}", reply.Text("code") == "");
        }
        // Waits until the server has noticed that the socket is closed. Otherwise NPCs would act when time passes, as
        // they do while a player is connected.
        while (game.InTransaction(tx => tx.Services.Sockets.IsConnected(1)))
            await Task.Delay(1);
    }

    private async Task TakeDailyRewards()
    {
        await TryRequest("FeedAction.getAccumulateReward", ("type", 1));
        var view = await game.CallOk("DailyTaskAction.TaskView");
        // Kept up to date locally: each claimed task adds its score, so chests that become
        // available through these rewards open without another request for the view. A score of 40
        // and two tasks worth 10 each open a chest that needs 60.
        var score = view.Int("score");
        foreach (var (id, task) in s_dailyTasks.Where(task =>
            view.Int("index_arr." + task.Key) >= task.Value.Int("num")))
            if (await TryRequest("DailyTaskAction.getDailyTaskReward", ("index", id)))
                score += task.Int("score");
        foreach (var (id, _) in s_dailyChests.Where(chest => chest.Value.Int("score") <= score))
            await TryRequest("DailyTaskAction.openBox", ("index", id));
    }

    private bool IsTaskTarget(string target) => TaskIds.Any(task => s_tasks[task].Text("target") == target);

    /// <summary>
    /// Uses Call and inspects the message, so a refusal is an ordinary result here.
    /// </summary>
    private async Task<bool> TryRequest(string action, params (string, object)[] fields) =>
        CountSuccess(action, (await game.Client.Call(action, fields)).Text("msg") == "ok");

    private bool CountSuccess(string action, bool hasSucceeded)
    {
        // A refusal adds 0 but still creates the entry, which is how actions that never succeed
        // become visible.
        SuccessCounts[action] = SuccessCounts.GetValueOrDefault(action) + (hasSucceeded ? 1 : 0);
        return hasSucceeded;
    }
}
