namespace Movra.Server;

/// <summary>The agenda, and the day from which the calendar counts.</summary>
internal sealed class TimeFeature : Feature
{
    public override int Order => -100;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS agenda (
            id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL, key TEXT NOT NULL, time INTEGER NOT NULL, UNIQUE (kind, key));
        CREATE INDEX IF NOT EXISTS agenda_by_time ON agenda (time, id);
        """;

    public override void Found(Turn turn)
    {
        turn.Fact("world")["seed"] = turn.Services.Options.Seed;
        turn.Calendar.Begin(turn.Services.Options.During);
    }
}
