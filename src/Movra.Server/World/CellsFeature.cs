namespace Movra.Server;

internal sealed class CellsFeature : Feature
{
    public override string Schema => """
        CREATE TABLE IF NOT EXISTS cells (
            kingdom INTEGER NOT NULL, x INTEGER NOT NULL, y INTEGER NOT NULL, kind INTEGER NOT NULL, owner INTEGER NOT NULL,
            alliance INTEGER NOT NULL, data TEXT NOT NULL, PRIMARY KEY (kingdom, x, y));
        CREATE INDEX IF NOT EXISTS cells_by_alliance ON cells (alliance);
        """;
}
