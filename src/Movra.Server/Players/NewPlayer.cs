using System.Globalization;
using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Creates the data with which a player begins, from the table "new_player".</summary>
internal static class NewPlayer
{
    /// <summary>The time zone of "create_time", because clients read this text as a time in UTC+8.</summary>
    private static readonly TimeSpan s_creationZone = TimeSpan.FromHours(8);

    public static JsonObject CreateData(GameTables tables, long id, long now)
    {
        var table = tables["new_player"];
        var uidk = Player.UidkOf(id);
        var name = $"Lord{id}";
        var data = new JsonObject
        {
            ["id"] = $"{id}", ["uidk"] = uidk, ["name"] = name, ["k"] = Player.StartKingdom, ["reg_time"] = now,
            ["a_power_t"] = now, ["re_st"] = now,
            ["create_time"] = DateTimeOffset.FromUnixTimeSeconds(now).ToOffset(s_creationZone)
                .ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture),
            ["lord"] = new JsonObject
            {
                ["uid"] = $"{id}", ["uidk"] = uidk, ["name"] = name, ["k"] = Player.StartKingdom, ["lv"] = 1,
                ["exp"] = 0,
            },
        };
        data.Merge(table.Tree("data") ?? []);
        foreach (var (slot, type) in table.At("buildings").Members())
        {
            data.Set($"maincity.building_list.{slot}", new JsonObject
            {
                ["build_id"] = $"{type}", ["build_lv"] = 1, ["build_idu"] = slot, ["start_time"] = now,
            });
        }
        return data;
    }
}
