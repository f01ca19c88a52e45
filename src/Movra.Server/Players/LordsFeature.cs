using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Creates the database table of lord summaries, and gives buildings, experience and soldiers to lords whose castle
/// begins above level 1.
/// </summary>
internal sealed class LordsFeature : Feature
{
    public override int Order => -50;

    public override string Schema => """
        CREATE TABLE IF NOT EXISTS lords (
            id INTEGER PRIMARY KEY, name TEXT NOT NULL, nick TEXT NOT NULL, kingdom INTEGER NOT NULL, x INTEGER NOT NULL,
            y INTEGER NOT NULL, castle INTEGER NOT NULL, level INTEGER NOT NULL, power INTEGER NOT NULL, kills INTEGER NOT NULL,
            alliance INTEGER NOT NULL, seen INTEGER NOT NULL, looks TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS lords_by_place ON lords (kingdom, x, y);
        CREATE INDEX IF NOT EXISTS lords_by_alliance ON lords (alliance);
        CREATE INDEX IF NOT EXISTS lords_by_power ON lords (kingdom, power DESC, id);
        """;

    /// <summary>
    /// Places the players of an older database, which had no world map yet, on the map. This also writes their
    /// summaries.
    /// </summary>
    public override void InitializeWorld(Transaction tx)
    {
        foreach (var player in tx.Sql.Column<long>("SELECT id FROM players").Select(tx.GetPlayer))
            player.MoveTo(
                tx.Cells.IsFree(player.Place)
                ? player.Place : tx.Cells.RandomFreePlace(Player.StartKingdom, tx.Random));
    }

    public override void InitializePlayer(Player player, JsonObject startingState)
    {
        if (startingState.Int("castle") is var castleLevel && castleLevel <= 1)
            return;
        foreach (var (slotId, slotRow) in player.Tables["building_pos"]
            .Where(slotRow => slotRow.Value.Int("unlock_b1_lv") <= castleLevel))
            if (player.Buildings[slotId] == null
                && PickBuildingType(player, slotRow.Text("type"), castleLevel) is { } type)
                player.Buildings[slotId] = new JsonObject { ["build_id"] = type, ["build_idu"] = slotId,
                    ["start_time"] = player.Now };
        foreach (var (slotId, building) in player.Buildings)
        {
            // Puts all other buildings below the castle's level, so that the player has something to upgrade.
            var maxLevel = slotId == Player.CastleSlot ? castleLevel : castleLevel - 1;
            building!["build_lv"] = Enumerable.Range(1, maxLevel)
                .Last(level => player.BuildingRow(building.Text("build_id"), level) != null);
        }
        player.AddLordExp(player.Tables["lord_exp"].Long($"{startingState.Int("lord_level")}"));
        foreach (var (tier, count) in startingState["soldiers"].Amounts())
            foreach (var (id, row) in player.Tables["soldier"])
                if (id.StartsWith('S') && row.Text("grade") == tier)
                    player.ChangeSoldiers(id, count * castleLevel);
    }

    /// <summary>
    /// Returns today's number of stamina purchases and today's energy from exchanges. Both restart at 0 each day.
    /// </summary>
    public override IEnumerable<(string Path, long Count)> ClientCounts(Player player, Predicate<string> isAsked) =>
        !isAsked(Deed.Login) ? []
            : ((string[])["user_info.p_i_num", "lord.today_exchange"]).Select(path => (path, player.Data.Long(path)));

    public override void Summarize(Player player, JsonObject looks) =>
        looks["lv_time"] = player.ServerData.Long("castle_time");

    /// <summary>
    /// Returns the type of building that the city has fewest of, among those that fit the slot and are below their
    /// limit; null if there is none.
    /// </summary>
    private static string? PickBuildingType(Player player, string slotType, int castleLevel)
    {
        var limits = player.Tables["building_num"].Tree($"{Math.Min(30, castleLevel)}");
        return player.Tables["building"].Select(type => type.Key)
            .Where(type => player.BuildingRow(type, 1).Text("type") == slotType
                && CountOwned(type) < (limits?[type] == null ? 1 : limits.Int(type)))
            .MinBy(CountOwned);

        int CountOwned(string type) => player.Buildings.Count(building => building.Value.Text("build_id") == type);
    }
}
