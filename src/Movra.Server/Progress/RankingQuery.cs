namespace Movra.Server;

/// <summary>What a list ranks: a query for "who" and "value", with its two parameters.</summary>
internal sealed record RankingQuery(string Sql, object First, object Second)
{
    /// <param name="column">Of the table of lords, never from a request: power, kills, castle or level.</param>
    /// <param name="kingdom">0 for all.</param>
    public static RankingQuery OfLords(string column, int kingdom) =>
        new($"SELECT id AS who, {column} AS value FROM lords WHERE @0 IN (0, {Leaderboard.HomeOfLord})", kingdom, 0);

    /// <summary>Alliances by the sum of a column over their members.</summary>
    public static RankingQuery OfAlliances(string column, int kingdom) => new(
        $"SELECT alliance AS who, SUM({column}) AS value FROM lords WHERE alliance <> 0 AND @0 IN (0, {Leaderboard.HomeOfLord})"
            + " GROUP BY alliance",
        kingdom, 0);

    /// <param name="period">Empty for a board that never ends.</param>
    public static RankingQuery OfBoard(string board, string period) =>
        new("SELECT who, value FROM scores WHERE board = @0 AND period = @1", board, period);

    /// <summary>Only the lords whose home is a kingdom; of all for 0.</summary>
    public RankingQuery Within(int kingdom) => kingdom == 0 ? this
        : this with { Sql = $"""
            SELECT who,
            value FROM ({Sql}) WHERE who IN (SELECT id FROM lords WHERE {Leaderboard.HomeOfLord} = {kingdom})
            """ };
}
