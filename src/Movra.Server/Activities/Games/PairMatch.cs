using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The game of pairs. The deck has two cards of each row of "pair_up" that belongs to the challenger or to no hero.
/// Opening a card costs diamonds, except for the first few and for cards that have been seen before. Giving up a
/// challenge uses one of the day's resets.
/// </summary>
internal static class PairMatch
{
    private const int Idle = 0, Shown = 1, Running = 2;

    public static JsonObject View(Player player)
    {
        var state = StateOf(player);
        var open = ReadNumbers(state, "open");
        var status = state.Int("status");
        return new JsonObject
        {
            ["status"] = status, ["target"] = state.Text("target"),
            ["targetList"] = ChallengersOf(player).ToJsonArray(),
            ["resetNum"] = ResetsLeft(player, state), ["hasOpenIndex"] = ReadNumbers(state, "seen").ToJsonArray(),
            ["show"] = ReadNumbers(state, "deck")
                .Select((card, i) => status != Running || open.Contains(i) ? card : 0).ToJsonArray(),
        };
    }

    public static void Select(Player player, string hero)
    {
        if (!ChallengersOf(player).Contains(hero))
            throw RefusalException.Impossible();
        if (StateOf(player).Int("status") != Idle)
            Reset(player);
        var state = StateOf(player);
        var cards = player.Tables["pair_up"]
            .Where(row => row.Value.Text("hero") is var rowHero && (rowHero == "" || rowHero == hero));
        (state["status"], state["target"]) = (Shown, hero);
        state["deck"] = cards.SelectMany(static row => Enumerable.Repeat(int.Parse(row.Key), 2)).ToJsonArray();
    }

    public static void Start(Player player)
    {
        var state = StateOf(player, Shown);
        var deck = ReadNumbers(state, "deck").ToArray();
        player.Tx.Random.Shuffle(deck);
        (state["status"], state["deck"]) = (Running, deck.ToJsonArray());
    }

    /// <returns>The card, and whether it has made a pair.</returns>
    public static (int Card, bool IsPair) OpenCard(Player player, int position)
    {
        var state = StateOf(player, Running);
        var rules = player.Tables["kelda_rule"];
        var (deck, seen, open) = (ReadNumbers(state, "deck"), ReadNumbers(state, "seen"), ReadNumbers(state, "open"));
        if (position < 0 || position >= deck.Count || open.Contains(position))
            throw RefusalException.Impossible();
        if (!seen.Contains(position))
        {
            if (seen.Count >= rules.Int("pair_free"))
                player.ChangeGoods("D", -rules.Long("pair_cost"));
            seen.Add(position);
        }
        // The open cards are the pairs found so far, followed by the first card of an unfinished turn.
        var isSecond = open.Count % 2 == 1;
        var card = deck[position];
        var isPair = isSecond && deck[open[^1]] == card;
        if (isSecond && !isPair)
            open.RemoveAt(open.Count - 1);
        else
            open.Add(position);
        if (isPair)
            player.Gain(player.Tables["pair_up"].At($"{card}.reward"));
        (state["seen"], state["open"]) = (seen.ToJsonArray(), open.ToJsonArray());
        return (card, isPair);
    }

    public static void Reset(Player player)
    {
        var state = StateOf(player);
        if (state.Int("status") == Idle || ResetsLeft(player, state) < 1)
            throw new RefusalException("msg_no_chance");
        state["resets"] = state.Int("resets") + 1;
        foreach (var key in (string[])["status", "target", "deck", "seen", "open"])
            state.Remove(key);
    }

    private static JsonObject StateOf(Player player, int? status = null)
    {
        var state = Themes.StateOf(player, "pairs");
        if (state.TryStartDay(player.Now))
            state.Remove("resets");
        return status == null || status == state.Int("status") ? state : throw RefusalException.Impossible();
    }

    private static int ResetsLeft(Player player, JsonObject state) =>
        player.Tables["kelda_rule"].Int("pair_reset") - state.Int("resets");

    private static IEnumerable<string> ChallengersOf(Player player) =>
        player.Tables["pair_up"].Select(static row => row.Value.Text("hero")).Where(static hero => hero != "");

    private static List<int> ReadNumbers(JsonObject state, string key) =>
        [.. (state[key] as JsonArray ?? []).Select(static n => (int)n!)];
}
