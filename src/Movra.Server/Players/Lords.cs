namespace Movra.Server;

/// <summary>
/// Reads and writes the summaries of all lords: players and NPCs. Saving a player also writes his summary.
/// </summary>
internal readonly struct Lords(Transaction tx)
{
    /// <summary>The lowest id of an NPC. The ids of real players begin at 1.</summary>
    public const long FirstNpcId = 1_000_001;

    private const string Columns = "id, name, nick, kingdom, x, y, castle, level, power, kills, alliance, seen, looks";

    public LordSummary? Find(long id) => Where("id = @0", id).FirstOrDefault();

    public LordSummary? FindByName(string name) => Where("name = @0 COLLATE NOCASE", name).FirstOrDefault();

    /// <param name="condition">An SQL condition, followed by an order and a limit if necessary. Pass everything that
    /// comes from requests in <paramref name="values"/>.</param>
    public List<LordSummary> Where(string condition, params object?[] values) =>
        tx.Sql.All($"SELECT {Columns} FROM lords WHERE {condition}", values).ConvertAll(Read);

    /// <summary>
    /// Returns when a lord was last online. For NPCs, this time advances with the clock, so that each always seems to
    /// have been away equally long.
    /// </summary>
    public long LastSeen(LordSummary lord) =>
        lord.IsNpc ? lord.Seen + tx.Now - tx.WorldData("founded").Long(nameof(Population)) : lord.Seen;

    public bool IsOnline(LordSummary lord) =>
        lord.IsNpc ? tx.Now - LastSeen(lord) < 8 * Calendar.SecondsPerHour : tx.Services.Sockets.IsConnected(lord.Id);

    public void Write(LordSummary lord) => tx.Sql.Run(
        $"INSERT OR REPLACE INTO lords ({Columns}) VALUES (@0, @1, @2, @3, @4, @5, @6, @7, @8, @9, @10, @11, @12)",
        lord.Id, lord.Name, lord.Nick, lord.Place.Kingdom, lord.Place.X, lord.Place.Y, lord.Castle, lord.Level,
        lord.Power, lord.Kills,
        lord.AllianceId, lord.Seen, lord.Looks);

    private LordSummary Read(object?[] row)
    {
        // Prefers the player whom this transaction has loaded, because he may have changed since he was last saved.
        if (tx.FindTracked<Player>(row[0]!) is { } loaded)
            return LordSummary.Of(loaded);
        return new LordSummary(
            Long(0), (string)row[1]!, (string)row[2]!, new Place(Int(3), Int(4), Int(5)), Int(6), Int(7), Long(8),
            Long(9), Long(10),
            Long(11), SqlSession.ParseJson(row[12]));

        long Long(int column) => (long)row[column]!;
        int Int(int column) => (int)Long(column);
    }
}
