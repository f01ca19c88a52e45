namespace Movra.Server;

/// <summary>The SQL query of a ranking, which selects "who" and "value", and its two parameters.</summary>
internal sealed record RankingQuery(string Sql, object Parameter0, object Parameter1)
{
    /// <param name="column">A column of the table of lords: power, kills, castle or level. It must never come from a
    /// request.</param>
    /// <param name="kingdom">0 for all kingdoms.</param>
    public static RankingQuery OfLords(string column, int kingdom) =>
        new($"SELECT id AS who, {column} AS value FROM lords WHERE @0 IN (0, {Leaderboard.HomeKingdomSql})", kingdom,
            0);

    /// <summary>Ranks alliances by the sum of a column over their members.</summary>
    public static RankingQuery OfAlliances(string column, int kingdom) => new(
        $"SELECT alliance AS who, SUM({column}) AS value FROM lords WHERE alliance <> 0 AND @0 IN (0, {Leaderboard.HomeKingdomSql})"
            + " GROUP BY alliance",
        kingdom, 0);

    /// <param name="period">Empty for a ranking that never ends.</param>
    public static RankingQuery OfBoard(string board, string period) =>
        new("SELECT who, value FROM scores WHERE board = @0 AND period = @1", board, period);

    /// <summary>
    /// Replaces the stored scores of NPCs, which are their final ones, by what they have reached at the given time.
    /// </summary>
    public RankingQuery At(long time, Period period)
    {
        var percent = Math.Clamp(100 * (time - period.Start) / (period.End - period.Start) + 2, 0, 100);
        return this with { Sql = $"""
            SELECT who, CASE WHEN who < {Lords.FirstNpcId} THEN value ELSE (value * {percent} + 99) / 100 END AS value
            FROM ({Sql})
            """ };
    }

    /// <summary>Limits the ranking to lords whose home is the given kingdom; 0 stands for all kingdoms.</summary>
    public RankingQuery Within(int kingdom) => kingdom == 0 ? this
        : this with { Sql = $"""
            SELECT who,
            value FROM ({Sql}) WHERE who IN (SELECT id FROM lords WHERE {Leaderboard.HomeKingdomSql} = {kingdom})
            """ };
}
