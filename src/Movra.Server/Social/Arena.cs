using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A player on the arena's ladder. Clients fight the battles; here each is allowed, and a winner takes a better place.
/// </summary>
/// <param name="IsAncient">The ancient realm has a ladder, attempts and a defence of its own.</param>
internal sealed record Arena(Player Player, bool IsAncient = false)
{
    public const int PkType = 15, Ancient = 2;

    private const int Waiting = 1, Taken = 2;
    private const int TeamSize = 5, Positions = 9, Opponents = 4, NpcPlaces = 200, RefreshPause = 30, LogKept = 200;

    /// <summary>Names its table, that of its log, and its paths in a player's data.</summary>
    public string Name => IsAncient ? "ancient_arena" : "arena";

    public bool IsOpen => !IsAncient || Tx.Calendar.Running("ANCIENT_ARENA") != null;

    public RankingQuery Ladder => new($"SELECT who, -place AS value FROM {Name}", 0, 0);

    /// <summary>
    /// The day's "fights" and "bought", his "best" place, the "rivals" on offer, his "defence", and the last
    /// settlement.
    /// </summary>
    public JsonObject State => Player.ServerData.GetOrAdd(Name);

    /// <summary>0 before he has entered.</summary>
    public int Place => (int)Sql.Value<long>($"SELECT place FROM {Name} WHERE who = @0", Player.Id);

    public int AttacksLeft => IsOpen ? Rules.Int("free_num") + State.Int("bought") - State.Int("fights") : 0;

    public JsonObject Rules => Player.Tables["cross_arena_challenge"];

    /// <summary>Positions by hero: as he has set them, or else of his strongest.</summary>
    public JsonObject Defence => State.Tree("defence") is { Count: > 0 } set ? set
        : Arrange(Player.Heroes.OrderByDescending(hero => hero.Power).Take(TeamSize).Select(static hero => hero.Id));

    public long Power => Defence.Sum(place => Player.HeroOf(place.Key).Power);

    private bool IsRewardWaiting => State.Int("reward_fn") == Waiting;

    /// <summary>What his place at the last settlement wins.</summary>
    private JsonObject Reward
    {
        get
        {
            var place = State.Int("last_rank");
            var band = Player.Tables["cross_arena_ranking_reward"]
                .First(band => place <= band.Value.Int("end_rank")).Value;
            return band.At("reward").Amounts().Concat(band.At("res").Amounts()).ToTree();
        }
    }

    private Transaction Tx => Player.Tx;

    private SqlSession Sql => Tx.Sql;

    /// <summary>The arena that a request names.</summary>
    public static Arena Of(Player player, ActionForm form) => new(player, form.Int("ancient") == Ancient);

    /// <summary>
    /// A newcomer takes the last place, and who was made as a grown lord that of his power. The first one finds the
    /// seeded lords there, the strongest on top.
    /// </summary>
    public void Enter()
    {
        if (!IsOpen || Player.FinishedLevel(Player.CastleSlot) < Rules.Int("castle"))
            throw RefusalException.Impossible();
        if (Sql.First($"SELECT 1 FROM {Name}") == null)
        {
            var seeded = Sql.Column<long>(
                "SELECT id FROM lords WHERE id >= @0 ORDER BY power DESC, id", Lords.FirstNpcId);
            var count = Math.Min(NpcPlaces, seeded.Count);
            for (var i = 0; i < count; i++)
                Sql.Run($"INSERT INTO {Name} VALUES (@0, @1)", seeded[i * seeded.Count / count], i + 1);
        }
        if (Place == 0)
        {
            var ahead = Sql.Value<long>(State.Remove("has_climbed")
                ? $"SELECT COUNT(*) FROM {Name} JOIN lords ON id = who WHERE power >= @0"
                : $"SELECT COUNT(*) FROM {Name}", Player.Data.Long("lord.sword"));
            Sql.Run($"UPDATE {Name} SET place = place + 1 WHERE place > @0", ahead);
            Sql.Run($"INSERT INTO {Name} VALUES (@0, @1)", Player.Id, ahead + 1);
            (State["best"], State["last_rank"]) = (Place, Place);
        }
        if (State.Int("rivals_of") != Place)
            DrawRivals();
        AwaitSettlement();
    }

    public void Refresh()
    {
        if (State.Long("refresh_end") > Player.Now)
            throw new RefusalException("refresh_cooldown");
        State["refresh_end"] = Player.Now + RefreshPause;
        DrawRivals();
    }

    public void Buy(int count)
    {
        var bought = State.Int("bought");
        if (bought + count > Rules.Int("buy_limit_num"))
            throw new RefusalException("arena_purchaseTimes");
        Player.Change("D", -Enumerable.Range(bought + 1, count).Sum(n => Player.Tables["cross_arena_buy"]
            .First(band => band.Value.Int("min") <= n && n <= band.Value.Int("max")).Value.Long("price")));
        State["bought"] = bought + count;
    }

    public void TakeReward()
    {
        Player.Gain(IsRewardWaiting ? Reward : throw RefusalException.Impossible());
        State["reward_fn"] = Taken;
    }

    /// <summary>
    /// At the end of a day his place earns him its reward, which waits here until the next. One that he hasn't taken by
    /// then is sent to him, as is that of the last day.
    /// </summary>
    public void Settle()
    {
        var wasForgotten = IsRewardWaiting;
        SendReward();
        (State["last_rank"], State["reward_fn"]) = (Place, Waiting);
        if (!IsOpen)
        {
            SendReward();
            return;
        }
        AwaitSettlement();
        if (!wasForgotten)
            Mailbox.Notify(Tx, Player.Id, $"letter_{Name}_day", null, Place);
    }

    public Arena At(int place) =>
        this with { Player = Tx.PlayerOf(Sql.Value<long>($"SELECT who FROM {Name} WHERE place = @0", place)) };

    /// <summary>Positions by hero, of a team as clients send it. One without positions stands as usual.</summary>
    public JsonObject CheckTeam(JsonNode? form)
    {
        var team = form.Members()
            .Select(place => (Hero: place.Value.Text("heroidu"), Position: place.Value.Long("hero_pos"))).ToList();
        return team.Count is < 1 or > TeamSize || team.DistinctBy(place => place.Hero).Count() < team.Count
            || team.Any(place => Player.FindHero(place.Hero) is null || place.Position is < -1 or >= Positions)
            ? throw RefusalException.Impossible()
            : team.Count > 1 && team.TrueForAll(place => place.Position == 0)
            ? Arrange(team.Select(static place => place.Hero))
            : team.ToTree();
    }

    /// <summary>The attempt is spent now, so that leaving a lost fight saves nothing.</summary>
    public Arena Begin(int place)
    {
        if (!IsOpen || place == Place || State.At($"rivals.{place}") is null)
            throw new RefusalException("arena_changed");
        if (AttacksLeft < 1)
            throw new RefusalException("arena_no_attacks");
        var rival = At(place);
        (State["fights"], State["against"]) = (State.Int("fights") + 1, rival.Player.Id);
        Player.CountDeed(Deed.Arena);
        return rival;
    }

    public void End(bool isWon, JsonObject? replay)
    {
        var rival = this with { Player = Tx.PlayerOf(State.Long("against")) };
        State.Remove("against");
        var (his, theirs) = (Place, rival.Place);
        var swaps = isWon && theirs < his;
        if (swaps)
        {
            Sql.Run($"UPDATE {Name} SET place = @0 + @1 - place WHERE place IN (@0, @1)", his, theirs);
            if (State.Int("best") - theirs is > 0 and var climbed)
            {
                State["best"] = theirs;
                if (!IsAncient && !Player.IsNpc)
                    Player.Award(
                        "letter_arena_best", new JsonObject { ["D"] = climbed * Rules.Int("best_prize") }, theirs);
            }
        }
        var entry = new JsonObject
        {
            ["time"] = Player.Now, ["win"] = isWon ? 1 : 2, ["rank_change"] = swaps ? 2 : 1,
            ["video_hide"] = replay is null ? 1 : 0, ["offensive"] = Side(this), ["defensive"] = Side(rival),
        };
        Sql.Run(
            $"INSERT INTO {Name}_log (attacker, defender, place, entry, replay) VALUES (@0, @1, @2, @3, @4)",
            Player.Id, rival.Player.Id, Math.Min(his, theirs), entry, replay);
        Sql.Run($"DELETE FROM {Name}_log WHERE id <= @0", Sql.LastId - LogKept);

        static JsonObject Side(Arena side)
        {
            var lord = LordSummary.Of(side.Player).Card();
            (lord["uid"], lord["rank"]) = (side.Player.Uidk, side.Place);
            return lord;
        }
    }

    /// <summary>The seeded lord who stands next below a player challenges him; the stronger team wins.</summary>
    [NpcActivity]
    private static bool ChallengeInArena(Player player)
    {
        var arena = new Arena(player);
        var below = arena.Sql.Value<long>(
            "SELECT COALESCE(MIN(place), 0) FROM arena WHERE place > @0 AND who >= @1", arena.Place, Lords.FirstNpcId);
        if (arena.Place == 0 || below == 0 || arena.State.Text("challenged") == player.Today)
            return false;
        var challenger = arena.At((int)below);
        (arena.State["challenged"], challenger.State["against"]) = (player.Today, player.Id);
        challenger.End(challenger.Power > arena.Power, null);
        return true;
    }

    private void AwaitSettlement() =>
        Tx.Scheduler.Schedule(nameof(ArenaFeature.SettleArena), Name, Calendar.DayStart(Player.Now) + Calendar.Day);

    private void SendReward()
    {
        if (!IsRewardWaiting)
            return;
        Player.Award("letter_arena_reward", Reward, State.Int("last_rank"));
        State["reward_fn"] = Taken;
    }

    /// <summary>Where heroes stand whom their lord has not placed.</summary>
    private JsonObject Arrange(IEnumerable<string> heroes)
    {
        var places = new Dictionary<string, int>();
        foreach (var id in heroes)
            places[id] = TeamRule.SlotsFor(Player.Tables["hero"].Int(id + ".formation_row"))
                .First(slot => !places.ContainsValue(slot));
        return places.Select(static place => (place.Key, (long)place.Value)).ToTree();
    }

    /// <summary>
    /// Places a little above his own, those first that aren't on offer yet; the lords at the top are offered each other.
    /// </summary>
    private void DrawRivals()
    {
        var place = Place;
        var best = Math.Max(1, Math.Min(place * 3 / 4, place - 2 * Opponents));
        var near = Sql.Column<long>(
            $"SELECT place FROM {Name} WHERE place BETWEEN @0 AND @1 AND place <> @2", best,
            Math.Max(place, Opponents + 1), place);
        var rivals = Tx.Random.Draw(near, near.Count).OrderBy(rival => State.At($"rivals.{rival}") is not null);
        (State["rivals"], State["rivals_of"]) =
            (rivals.Take(Opponents).Order().Select(static rival => ($"{rival}", rival)).ToTree(), place);
    }
}
