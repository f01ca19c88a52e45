namespace Movra.Server;

/// <summary>
/// Creates the database table of scheduled jobs. Stores the world's founding date and seed, and how far its clock is
/// ahead of the computer's.
/// </summary>
internal sealed class TimeFeature : Feature
{
    private const string World = "world", Ahead = "ahead";

    public override int Order => -100;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS agenda (
            id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL, key TEXT NOT NULL, time INTEGER NOT NULL, UNIQUE (kind, key));
        CREATE INDEX IF NOT EXISTS agenda_by_time ON agenda (time, id);
        """;

    /// <summary>Creates a clock that never goes back behind the time of a player's last request.</summary>
    public static MonotonicClock CreateClock(SqlSession sql, TimeProvider systemClock) => new(
        systemClock,
        DateTimeOffset.FromUnixTimeSeconds(
            sql.Value<long>("SELECT MAX(seen) FROM lords WHERE id < @0", Lords.FirstNpcId)),
        TimeSpan.FromSeconds(new WorldData(sql, World).Tree.Long(Ahead)));

    public override void Resume(Transaction tx) =>
        tx.WorldData(World)[Ahead] = (long)tx.Services.Clock.Ahead.TotalSeconds;

    public override void InitializeWorld(Transaction tx)
    {
        tx.WorldData(World)["seed"] = tx.Services.Options.Seed;
        tx.Calendar.SetFounding(tx.Services.Options.RunningEvent);
    }
}
