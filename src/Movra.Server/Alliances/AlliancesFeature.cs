namespace Movra.Server;

internal sealed class AlliancesFeature : Feature
{
    public override int Order => -20;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS alliances (
            id INTEGER PRIMARY KEY AUTOINCREMENT, kingdom INTEGER NOT NULL, name TEXT NOT NULL, tag TEXT NOT NULL,
            leader INTEGER NOT NULL, data TEXT NOT NULL);
        """;
}
