using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The jigsaw. The server measures the time from start to verification. The reward of each star is given once, and the
/// rewards of the rankings when the period ends. Piece n belongs in cell n.
/// </summary>
internal sealed class Jigsaw : Feature
{
    public const string ThemeType = "25", StateKey = "jigsaw";

    private const string Piece = "PUZZLE";

    /// <summary>
    /// The number of seconds after the time limit in which a solution is still accepted, and the approximate best time
    /// of an NPC.
    /// </summary>
    private const int MaxDelay = 5, BestNpcTime = 70;

    private static readonly string s_solvedBoard = string.Concat(
        Enumerable.Range(1, 35).Select(static piece => $"{piece},"));

    public static JsonObject View(Player player)
    {
        var state = StateOf(player);
        return new JsonObject
        {
            ["n"] = player.GetOwnedAmount(Piece), ["g_r"] = state.CopyOf("g_r"), ["l_t"] = state.Long("l_t"),
            ["last_id"] = state.Text("last_id"),
        };
    }

    public static JsonObject Unlock(Player player, string id)
    {
        player.RequirePeriod(Themes.Event);
        var state = StateOf(player);
        var row = RowOf(player.Tables, id);
        var prerequisites = row.Text("unlock").Split(',', StringSplitOptions.RemoveEmptyEntries);
        if (Array.Find(prerequisites, picture => state.Int($"g_r.{picture}.r") < 1) is { } unfinished)
            return new JsonObject { ["key"] = "msg_finish_first", ["pre_id"] = unfinished };
        state.MarkTaken($"g_r.{id}.l", true);
        player.ChangeGoods(Piece, -row.Long("num"));
        return View(player);
    }

    public static JsonObject Play(Player player, string id)
    {
        player.RequirePeriod(Themes.Event);
        var state = StateOf(player);
        var row = RowOf(player.Tables, id);
        var record = state.Tree("g_r." + id) ?? throw RefusalException.Impossible();
        if (record.Int("c") >= row.Int("free"))
            new Bill(player, player.Tables).Add(row["cost"]).Pay();
        (record["c"], state["l_t"], state["last_id"]) = (record.Int("c") + 1, player.Now, id);
        return View(player);
    }

    /// <param name="encryptedBoard">The numbers of the pieces in the order of their cells, and then the client's time,
    /// all encrypted.</param>
    public static JsonObject Verify(Player player, string id, string encryptedBoard)
    {
        var period = player.RequirePeriod(Themes.Event);
        var state = StateOf(player);
        var row = RowOf(player.Tables, id);
        var limit = row.Long("star.1.max");
        var elapsed = player.Now - state.Long("l_t");
        if (state.Text("last_id") != id || elapsed > limit + MaxDelay)
            throw new RefusalException("word_challenge_ended");
        if (!Decipher(player, encryptedBoard).StartsWith(s_solvedBoard, StringComparison.Ordinal))
            throw new RefusalException("puzzle_wrong");
        var record = state.GetOrAdd("g_r." + id);
        var seconds = Math.Clamp(elapsed, 1, limit);
        var stars = row["star"].Members().Count(star => seconds <= star.Value.Long("max"));
        for (var star = record.Int("r") + 1; star <= stars; star++)
            player.Gain(row.At($"reward.{star}"));
        record["t"] = record.Int("r") > 0 ? Math.Min(seconds, record.Long("t")) : seconds;
        record["r"] = Math.Max(stars, record.Int("r"));
        state.Remove("last_id");
        Rankings.SubmitScore(player, Piece + id, period, InvertTime(player.Tables, id, record.Long("t")),
            limit - BestNpcTime,
            nameof(AwardJigsaw), isWorldwide: true);
        var reply = View(player);
        (reply["star"], reply["t"]) = (stars, seconds);
        return reply;
    }

    /// <summary>
    /// Converts a time into the time that was left, or back. Rankings hold the time left, because they put the highest
    /// value first.
    /// </summary>
    public static long InvertTime(GameTables tables, string id, long seconds) =>
        RowOf(tables, id).Long("star.1.max") + 1 - seconds;

    /// <param name="kingdom">The kingdom to list; 0 for all. The kingdom in which the player's castle stands now is
    /// replaced by his home kingdom.</param>
    public static RankingQuery RankingOf(Player player, string id, int kingdom) => Rankings
        .GetBoard(player.Tx, Piece + id, Themes.RequireClaimablePeriod(player).Id,
            RowOf(player.Tables, id).Long("star.1.max") - BestNpcTime, isWorldwide: true)
        .Within(kingdom == player.Place.Kingdom ? player.Home.Kingdom : kingdom);

    public override void AddLoginData(Player player, JsonObject data) =>
        (data["t_date2"], data["t_date"]) = CipherOf(player);

    [Scheduled]
    private static void AwardJigsaw(Transaction tx, string periodId)
    {
        foreach (var (id, row) in tx.Tables["theme_activity"].At(ThemeType + ".task").Members())
        {
            foreach (var kingdom in (int[])[.. Leaderboard.GetKingdoms(tx.Tables), 0])
            {
                var ranking = kingdom == 0 ? "w_rank" : "rank";
                var tiers = row.At(ranking).Members().ToJsonObject(static tier => tier.Key, tier => new JsonObject
                {
                    ["rank_min"] = tier.Value.Int("min"), ["rank_max"] = tier.Value.Int("max"),
                    ["reward"] = row.CopyOf($"{ranking}_reward.{tier.Key}"),
                });
                EventExtensions.AwardRanking(tx, Piece + id, periodId, tiers, $"puzzle_{ranking}_{id}", kingdom);
            }
        }
    }

    private static JsonObject StateOf(Player player)
    {
        var state = Themes.StateOf(player, StateKey);
        if (state.TryStartDay(player.Now))
            foreach (var (_, record) in state["g_r"].Members())
                record!["c"] = 0;
        return state;
    }

    private static JsonObject RowOf(GameTables tables, string id) =>
        tables["theme_activity"].Tree($"{ThemeType}.task.{id}") ?? throw RefusalException.Impossible();

    private static (string Key, string Vector) CipherOf(Player player)
    {
        var digits = $"{RandomExtensions.Hash(player.Tx.Seed, player.Id, int.Parse(ThemeType)):X16}";
        return (digits[8..], digits[..8]);
    }

    private static string Decipher(Player player, string encrypted)
    {
        var (key, vector) = CipherOf(player);
        try
        {
            using var cipher = DES.Create();
            cipher.Key = Encoding.UTF8.GetBytes(key);
            return Encoding.UTF8.GetString(
                cipher.DecryptCbc(Convert.FromBase64String(encrypted), Encoding.UTF8.GetBytes(vector)));
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            throw RefusalException.Impossible();
        }
    }
}
