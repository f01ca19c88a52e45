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
    private const int TeamSize = 5, Positions = 9, Opponents = 4, SeededPlaces = 200, RefreshPause = 30, LogKept = 200;

    /// <summary>Names its table, that of its log, and its paths in a player's data.</summary>
    public string Name => IsAncient ? "ancient_arena" : "arena";

    public bool IsOpen => !IsAncient || Turn.Calendar.Running("ANCIENT_ARENA") != null;

    public Ranking Ladder => new($"SELECT who, -place AS value FROM {Name}", 0, 0);

    /// <summary>
    /// The day's "fights" and "bought", his "best" place, the "rivals" on offer, his "defence", and the last
    /// settlement.
    /// </summary>
    public JsonObject Own => Player.Own.Need(Name);

    /// <summary>0 before he has entered.</summary>
    public int Place => (int)Rows.Value<long>($"SELECT place FROM {Name} WHERE who = @0", Player.Id);

    public int AttacksLeft => IsOpen ? Rules.Int("free_num") + Own.Int("bought") - Own.Int("fights") : 0;

    public JsonObject Rules => Player.Tables["cross_arena_challenge"];

    /// <summary>Positions by hero: as he has set them, or else of his strongest.</summary>
    public JsonObject Defence => Own.Tree("defence") is { Count: > 0 } set ? set
        : Arrange(Player.Heroes.OrderByDescending(hero => hero.Power).Take(TeamSize).Select(static hero => hero.Id));

    public long Power => Defence.Sum(place => Player.HeroOf(place.Key).Power);

    private bool IsRewardWaiting => Own.Int("reward_fn") == Waiting;

    /// <summary>What his place at the last settlement wins.</summary>
    private JsonObject Reward
    {
        get
        {
            var place = Own.Int("last_rank");
            var band = Player.Tables["cross_arena_ranking_reward"]
                .First(band => place <= band.Value.Int("end_rank")).Value;
            return band.At("reward").Amounts().Concat(band.At("res").Amounts()).ToTree();
        }
    }

    private Turn Turn => Player.Turn;

    private Rows Rows => Turn.Rows;

    /// <summary>The arena that a request names.</summary>
    public static Arena Of(Player player, ActionForm form) => new(player, form.Number("ancient") == Ancient);

    /// <summary>
    /// A newcomer takes the last place, and who was made as a grown lord that of his power. The first one finds the
    /// seeded lords there, the strongest on top.
    /// </summary>
    public void Enter()
    {
        if (!IsOpen || Player.FinishedLevel(Player.Castle) < Rules.Int("castle"))
            throw Refusal.Impossible();
        if (Rows.First($"SELECT 1 FROM {Name}") == null)
        {
            var seeded = Rows.Column<long>(
                "SELECT id FROM lords WHERE id >= @0 ORDER BY power DESC, id", Lords.FirstSeeded);
            var count = Math.Min(SeededPlaces, seeded.Count);
            for (var i = 0; i < count; i++)
                Rows.Run($"INSERT INTO {Name} VALUES (@0, @1)", seeded[i * seeded.Count / count], i + 1);
        }
        if (Place == 0)
        {
            var ahead = Rows.Value<long>(Own.Remove("has_climbed")
                ? $"SELECT COUNT(*) FROM {Name} JOIN lords ON id = who WHERE power >= @0"
                : $"SELECT COUNT(*) FROM {Name}", Player.Data.Number("lord.sword"));
            Rows.Run($"UPDATE {Name} SET place = place + 1 WHERE place > @0", ahead);
            Rows.Run($"INSERT INTO {Name} VALUES (@0, @1)", Player.Id, ahead + 1);
            (Own["best"], Own["last_rank"]) = (Place, Place);
        }
        if (Own.Int("rivals_of") != Place)
            DrawRivals();
        AwaitSettlement();
    }

    public void Refresh()
    {
        if (Own.Number("refresh_end") > Player.Now)
            throw new Refusal("refresh_cooldown");
        Own["refresh_end"] = Player.Now + RefreshPause;
        DrawRivals();
    }

    public void Buy(int count)
    {
        var bought = Own.Int("bought");
        if (bought + count > Rules.Int("buy_limit_num"))
            throw new Refusal("arena_purchaseTimes");
        Player.Change("D", -Enumerable.Range(bought + 1, count).Sum(n => Player.Tables["cross_arena_buy"]
            .First(band => band.Value.Int("min") <= n && n <= band.Value.Int("max")).Value.Number("price")));
        Own["bought"] = bought + count;
    }

    public void TakeReward()
    {
        Player.Gain(IsRewardWaiting ? Reward : throw Refusal.Impossible());
        Own["reward_fn"] = Taken;
    }

    /// <summary>
    /// At the end of a day his place earns him its reward, which waits here until the next. One that he hasn't taken by
    /// then is sent to him, as is that of the last day.
    /// </summary>
    public void Settle()
    {
        var wasForgotten = IsRewardWaiting;
        SendReward();
        (Own["last_rank"], Own["reward_fn"]) = (Place, Waiting);
        if (!IsOpen)
        {
            SendReward();
            return;
        }
        AwaitSettlement();
        if (!wasForgotten)
            Letters.Notify(Turn, Player.Id, $"letter_{Name}_day", null, Place);
    }

    public Arena At(int place) =>
        this with { Player = Turn.PlayerOf(Rows.Value<long>($"SELECT who FROM {Name} WHERE place = @0", place)) };

    /// <summary>Positions by hero, of a team as clients send it. One without positions stands as usual.</summary>
    public JsonObject CheckTeam(JsonNode? form)
    {
        var team = form.Members()
            .Select(place => (Hero: place.Value.Text("heroidu"), Position: place.Value.Number("hero_pos"))).ToList();
        return team.Count is < 1 or > TeamSize || team.DistinctBy(place => place.Hero).Count() < team.Count
            || team.Any(place => Player.FindHero(place.Hero) is null || place.Position is < -1 or >= Positions)
            ? throw Refusal.Impossible()
            : team.Count > 1 && team.TrueForAll(place => place.Position == 0)
            ? Arrange(team.Select(static place => place.Hero))
            : team.ToTree();
    }

    /// <summary>The attempt is spent now, so that leaving a lost fight saves nothing.</summary>
    public Arena Begin(int place)
    {
        if (!IsOpen || place == Place || Own.At($"rivals.{place}") is null)
            throw new Refusal("arena_changed");
        if (AttacksLeft < 1)
            throw new Refusal("arena_no_attacks");
        var rival = At(place);
        (Own["fights"], Own["against"]) = (Own.Int("fights") + 1, rival.Player.Id);
        Player.Did(Deed.Arena);
        return rival;
    }

    public void End(bool isWon, JsonObject? replay)
    {
        var rival = this with { Player = Turn.PlayerOf(Own.Number("against")) };
        Own.Remove("against");
        var (his, theirs) = (Place, rival.Place);
        var swaps = isWon && theirs < his;
        if (swaps)
        {
            Rows.Run($"UPDATE {Name} SET place = @0 + @1 - place WHERE place IN (@0, @1)", his, theirs);
            if (Own.Int("best") - theirs is > 0 and var climbed)
            {
                Own["best"] = theirs;
                if (!IsAncient && !Player.IsSeeded)
                    Player.Award(
                        "letter_arena_best", new JsonObject { ["D"] = climbed * Rules.Int("best_prize") }, theirs);
            }
        }
        var entry = new JsonObject
        {
            ["time"] = Player.Now, ["win"] = isWon ? 1 : 2, ["rank_change"] = swaps ? 2 : 1,
            ["video_hide"] = replay is null ? 1 : 0, ["offensive"] = Side(this), ["defensive"] = Side(rival),
        };
        Rows.Run(
            $"INSERT INTO {Name}_log (attacker, defender, place, entry, replay) VALUES (@0, @1, @2, @3, @4)",
            Player.Id, rival.Player.Id, Math.Min(his, theirs), entry, replay);
        Rows.Run($"DELETE FROM {Name}_log WHERE id <= @0", Rows.LastId - LogKept);

        static JsonObject Side(Arena side)
        {
            var lord = LordSummary.Of(side.Player).Card();
            (lord["uid"], lord["rank"]) = (side.Player.Uidk, side.Place);
            return lord;
        }
    }

    /// <summary>The seeded lord who stands next below a player challenges him; the stronger team wins.</summary>
    [Habit]
    private static bool ChallengeInArena(Player player)
    {
        var arena = new Arena(player);
        var below = arena.Rows.Value<long>(
            "SELECT COALESCE(MIN(place), 0) FROM arena WHERE place > @0 AND who >= @1", arena.Place, Lords.FirstSeeded);
        if (arena.Place == 0 || below == 0 || arena.Own.Text("challenged") == player.Today)
            return false;
        var challenger = arena.At((int)below);
        (arena.Own["challenged"], challenger.Own["against"]) = (player.Today, player.Id);
        challenger.End(challenger.Power > arena.Power, null);
        return true;
    }

    private void AwaitSettlement() =>
        Turn.Agenda.Set(nameof(ArenaFeature.SettleArena), Name, Calendar.DayStart(Player.Now) + Calendar.Day);

    private void SendReward()
    {
        if (!IsRewardWaiting)
            return;
        Player.Award("letter_arena_reward", Reward, Own.Int("last_rank"));
        Own["reward_fn"] = Taken;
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
        var near = Rows.Column<long>(
            $"SELECT place FROM {Name} WHERE place BETWEEN @0 AND @1 AND place <> @2", best,
            Math.Max(place, Opponents + 1), place);
        var rivals = Turn.Dice.Draw(near, near.Count).OrderBy(rival => Own.At($"rivals.{rival}") is not null);
        (Own["rivals"], Own["rivals_of"]) =
            (rivals.Take(Opponents).Order().Select(static rival => ($"{rival}", rival)).ToTree(), place);
    }
}
