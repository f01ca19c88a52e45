using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A player's participation in an arena. Clients calculate the fights. The server checks whether a fight is allowed,
/// and swaps the ranks if the player defeats a higher-ranked opponent.
/// </summary>
/// <param name="IsAncient">Whether this is the arena of the ancient realm, which has its own ranking, attempts and
/// defence.</param>
internal sealed record Arena(Player Player, bool IsAncient = false)
{
    public const int PkType = 15, Ancient = 2;

    private const int Claimable = 1, Claimed = 2;
    private const int TeamSize = 5, Positions = 9, OpponentCount = 4, MaxNpcs = 200, RefreshCooldown = 30,
        MaxLogEntries = 200;

    /// <summary>
    /// The name of the ranking's database table, and the key of the arena's part of the player's data. The table of
    /// past fights has the same name with "_log" at the end.
    /// </summary>
    public string Name => IsAncient ? "ancient_arena" : "arena";

    public bool IsOpen => !IsAncient || Tx.Calendar.Running("ANCIENT_ARENA") != null;

    public RankingQuery Ladder => new($"SELECT who, -place AS value FROM {Name}", 0, 0);

    /// <summary>
    /// The player's data for this arena: today's "fights" and "bought" attempts, his "best" rank, the ranks of the
    /// "rivals" he can challenge, the opponent he "viewed" last, by rank, his "defence", and his "last_rank" at the daily
    /// settlement with its reward ("reward_fn").
    /// </summary>
    public JsonObject State => Player.ServerData.GetOrAdd(Name);

    /// <summary>The player's rank; 0 before he has entered.</summary>
    public int Rank => (int)Sql.Value<long>($"SELECT place FROM {Name} WHERE who = @0", Player.Id);

    public int AttacksLeft => IsOpen ? Rules.Int("free_num") + State.Int("bought") - State.Int("fights") : 0;

    public JsonObject Rules => Player.Tables["cross_arena_challenge"];

    /// <summary>
    /// The positions of the defending heroes, by hero. Until the player has set a team, his strongest heroes defend.
    /// </summary>
    public JsonObject Defence => State.Tree("defence") is { Count: > 0 } set ? set
        : ArrangeHeroes(Player.Heroes.OrderByDescending(hero => hero.Power).Take(TeamSize)
            .Select(static hero => hero.Id));

    public long Power => Defence.Sum(hero => Player.GetHero(hero.Key).Power);

    private bool IsRewardWaiting => State.Int("reward_fn") == Claimable;

    /// <summary>The reward for the player's rank at the last settlement.</summary>
    private JsonObject Reward
    {
        get
        {
            var rank = State.Int("last_rank");
            var tier = Player.Tables["cross_arena_ranking_reward"]
                .First(band => rank <= band.Value.Int("end_rank")).Value;
            return tier.At("reward").Amounts().Concat(tier.At("res").Amounts()).ToTree();
        }
    }

    private Transaction Tx => Player.Tx;

    private SqlSession Sql => Tx.Sql;

    /// <summary>Returns the arena to which a request refers.</summary>
    public static Arena Of(Player player, ActionForm form) => new(player, form.Int("ancient") == Ancient);

    /// <summary>
    /// Enters the player in the ranking. He gets the last rank, or the rank that fits his power if his starting state
    /// was an advanced one. If the ranking is empty, NPCs enter it first, the strongest at the top.
    /// </summary>
    public void Enter()
    {
        if (!IsOpen || Player.FinishedLevel(Player.CastleSlot) < Rules.Int("castle"))
            throw RefusalException.Impossible();
        if (Sql.First($"SELECT 1 FROM {Name}") == null)
        {
            var npcs = Sql.Column<long>(
                "SELECT id FROM lords WHERE id >= @0 ORDER BY power DESC, id", Lords.FirstNpcId);
            var count = Math.Min(MaxNpcs, npcs.Count);
            for (var i = 0; i < count; i++)
                Sql.Run($"INSERT INTO {Name} VALUES (@0, @1)", npcs[i * npcs.Count / count], i + 1);
        }
        if (Rank == 0)
        {
            var countAhead = Sql.Value<long>(State.Remove("has_climbed")
                ? $"SELECT COUNT(*) FROM {Name} JOIN lords ON id = who WHERE power >= @0"
                : $"SELECT COUNT(*) FROM {Name}", Player.Data.Long("lord.sword"));
            Sql.Run($"UPDATE {Name} SET place = place + 1 WHERE place > @0", countAhead);
            Sql.Run($"INSERT INTO {Name} VALUES (@0, @1)", Player.Id, countAhead + 1);
            (State["best"], State["last_rank"]) = (Rank, Rank);
        }
        if (State.Int("rivals_of") != Rank)
            DrawRivals();
        ScheduleSettlement(Player.Now);
    }

    public void RefreshRivals()
    {
        if (State.Long("refresh_end") > Player.Now)
            throw new RefusalException("refresh_cooldown");
        State["refresh_end"] = Player.Now + RefreshCooldown;
        DrawRivals();
    }

    public void BuyAttempts(int count)
    {
        if (!IsOpen)
            throw new RefusalException("arena_tips16");
        var bought = State.Int("bought");
        if (bought + count > Rules.Int("buy_limit_num"))
            throw new RefusalException("arena_purchaseTimes");
        Player.ChangeGoods("D", -Enumerable.Range(bought + 1, count).Sum(n => Player.Tables["cross_arena_buy"]
            .First(tier => tier.Value.Int("min") <= n && n <= tier.Value.Int("max")).Value.Long("price")));
        State["bought"] = bought + count;
    }

    public void TakeReward()
    {
        Player.Gain(IsRewardWaiting ? Reward : throw RefusalException.Impossible());
        State["reward_fn"] = Claimed;
    }

    /// <summary>
    /// Called at the end of each day. The player's rank earns him a reward, which he can claim until the next
    /// settlement. Then it is mailed to him. The reward of the arena's last day is mailed at once.
    /// </summary>
    public void Settle()
    {
        var hadUnclaimedReward = IsRewardWaiting;
        SendReward();
        (State["last_rank"], State["reward_fn"]) = (Rank, Claimable);
        if (!IsOpen)
        {
            SendReward();
            ScheduleSettlement(Tx.Calendar.Next("ANCIENT_ARENA")!.Value.Start);
            return;
        }
        ScheduleSettlement(Player.Now);
        if (!hadUnclaimedReward)
            Mailbox.Notify(Tx, Player.Id, $"letter_{Name}_day", null, Rank);
    }

    public Arena OpponentAt(int rank) =>
        this with { Player = Tx.GetPlayer(Sql.Value<long>($"SELECT who FROM {Name} WHERE place = @0", rank)) };

    /// <summary>
    /// Returns the opponent with the given rank, and remembers him, so that the player doesn't attack another lord who
    /// takes this rank while he chooses his team.
    /// </summary>
    public Arena ViewOpponent(int rank)
    {
        var opponent = OpponentAt(rank);
        State["viewed"] = new JsonObject { [$"{rank}"] = opponent.Player.Id };
        return opponent;
    }

    /// <summary>
    /// Checks a team that a client has sent, and returns its positions by hero. If all positions are 0, the heroes get
    /// their default positions.
    /// </summary>
    public JsonObject CheckTeam(JsonNode? requestedTeam)
    {
        var team = requestedTeam.Members()
            .Select(member => (Hero: member.Value.Text("heroidu"), Position: member.Value.Long("hero_pos"))).ToList();
        return team.Count is < 1 or > TeamSize || team.DistinctBy(member => member.Hero).Count() < team.Count
            || team.Any(member => Player.FindHero(member.Hero) is null || member.Position is < -1 or >= Positions)
            ? throw RefusalException.Impossible()
            : team.Count > 1 && team.TrueForAll(member => member.Position == 0)
            ? ArrangeHeroes(team.Select(static member => member.Hero))
            : team.ToTree();
    }

    /// <summary>
    /// Begins a fight and uses up an attempt, so that nobody can save an attempt by quitting a fight that he is losing.
    /// </summary>
    public Arena BeginFight(int rank)
    {
        if (!IsOpen || rank == Rank || State.At($"rivals.{rank}") is null)
            throw new RefusalException("arena_changed");
        if (AttacksLeft < 1)
            throw new RefusalException("arena_no_attacks");
        var rival = OpponentAt(rank);
        if (State.At($"viewed.{rank}") is { } viewed && (long)viewed != rival.Player.Id)
            throw new RefusalException("arena_changed");
        (State["fights"], State["against"]) = (State.Int("fights") + 1, rival.Player.Id);
        Player.CountDeed(Deed.Arena);
        return rival;
    }

    public void EndFight(bool isWon, JsonObject? replay)
    {
        var rival = this with { Player = Tx.GetPlayer(State.Long("against")) };
        State.Remove("against");
        var (ownRank, rivalRank) = (Rank, rival.Rank);
        var swapsRanks = isWon && rivalRank < ownRank;
        if (swapsRanks)
        {
            Sql.Run($"UPDATE {Name} SET place = @0 + @1 - place WHERE place IN (@0, @1)", ownRank, rivalRank);
            if (State.Int("best") - rivalRank is > 0 and var ranksGained)
            {
                State["best"] = rivalRank;
                if (!IsAncient && !Player.IsNpc)
                    Player.Award(
                        "letter_arena_best", new JsonObject { ["D"] = ranksGained * Rules.Int("best_prize") },
                        rivalRank);
            }
        }
        var entry = new JsonObject
        {
            ["time"] = Player.Now, ["win"] = isWon ? 1 : 2, ["rank_change"] = swapsRanks ? 2 : 1,
            ["video_hide"] = replay is null ? 1 : 0, ["offensive"] = Side(this), ["defensive"] = Side(rival),
        };
        Sql.Run(
            $"INSERT INTO {Name}_log (attacker, defender, place, entry, replay) VALUES (@0, @1, @2, @3, @4)",
            Player.Id, rival.Player.Id, Math.Min(ownRank, rivalRank), entry, replay);
        Sql.Run($"DELETE FROM {Name}_log WHERE id <= @0", Sql.LastId - MaxLogEntries);

        static JsonObject Side(Arena side)
        {
            var lord = LordSummary.Of(side.Player).Card();
            (lord["uid"], lord["rank"]) = (side.Player.Uidk, side.Rank);
            return lord;
        }
    }

    /// <summary>
    /// Lets the next NPC below a player in the ranking challenge him, once a day. The stronger team wins.
    /// </summary>
    [NpcActivity]
    private static bool ChallengeInArena(Player player)
    {
        var arena = new Arena(player);
        var npcRank = arena.Sql.Value<long>(
            "SELECT COALESCE(MIN(place), 0) FROM arena WHERE place > @0 AND who >= @1", arena.Rank, Lords.FirstNpcId);
        if (arena.Rank == 0 || npcRank == 0 || arena.State.Text("challenged") == player.Today)
            return false;
        var challenger = arena.OpponentAt((int)npcRank);
        (arena.State["challenged"], challenger.State["against"]) = (player.Today, player.Id);
        challenger.EndFight(challenger.Power > arena.Power, null);
        return true;
    }

    /// <summary>Schedules the settlement at the end of the day that contains the given time.</summary>
    private void ScheduleSettlement(long time) =>
        Tx.Scheduler.Schedule(
            nameof(ArenaFeature.SettleArena), Name, Calendar.DayStart(time) + Calendar.SecondsPerDay);

    private void SendReward()
    {
        if (!IsRewardWaiting)
            return;
        Player.Award($"letter_{Name}_reward", Reward, State.Int("last_rank"));
        State["reward_fn"] = Claimed;
    }

    /// <summary>Assigns the default positions to heroes, and returns them by hero.</summary>
    private JsonObject ArrangeHeroes(IEnumerable<string> heroes)
    {
        var positions = new Dictionary<string, int>();
        foreach (var id in heroes)
            positions[id] = TeamRule.SlotsFor(Player.Tables["hero"].Int(id + ".formation_row"))
                .First(slot => !positions.ContainsValue(slot));
        return positions.Select(static slot => (slot.Key, (long)slot.Value)).ToTree();
    }

    /// <summary>
    /// Draws new rivals who rank above the player: by up to a quarter of his rank, or by 8 ranks if that is more.
    /// Prefers rivals that he isn't offered now. The first four players can also get rivals below them.
    /// </summary>
    private void DrawRivals()
    {
        var rank = Rank;
        var highestRank = Math.Max(1, Math.Min(rank * 3 / 4, rank - 2 * OpponentCount));
        var candidates = Sql.Column<long>(
            $"SELECT place FROM {Name} WHERE place BETWEEN @0 AND @1 AND place <> @2", highestRank,
            Math.Max(rank, OpponentCount + 1), rank);
        var rivals =
            Tx.Random.Draw(candidates, candidates.Count).OrderBy(rival => State.At($"rivals.{rival}") is not null);
        (State["rivals"], State["rivals_of"]) =
            (rivals.Take(OpponentCount).Order().Select(static rival => ($"{rival}", rival)).ToTree(), rank);
    }
}
