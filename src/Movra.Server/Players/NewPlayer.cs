using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What a player begins with.</summary>
static class NewPlayer
{
    public static JsonObject Data(long id, GameTables tables, long now)
    {
        var uidk = Player.UidkOf(id);
        var name = $"Lord{id}";
        // Cities stand on every fourth cell, where column and row are both even.
        var (x, y) = (100 + (int)(id % 50) * 4, 100 + (int)(id / 50 % 50) * 4);
        return new JsonObject
        {
            ["id"] = id.ToString(),
            ["uidk"] = uidk,
            ["name"] = name,
            ["k"] = Player.Kingdom,
            ["x"] = x,
            ["y"] = y,
            ["zone"] = "1",
            ["app_id"] = "movra",
            ["cross_zone"] = 1,
            ["mapId"] = 1,
            ["server_timezone"] = 0,
            ["isFirstLogin"] = 1,
            ["reg_time"] = now,
            ["create_time"] = DateTimeOffset.FromUnixTimeSeconds(now).ToString("yyyy-MM-dd HH:mm:ss"),
            ["lord"] = new JsonObject
            {
                ["uid"] = id.ToString(),
                ["uidk"] = uidk,
                ["name"] = name,
                ["nickName"] = "",
                ["lv"] = 1,
                ["exp"] = 0,
                ["sword"] = 0,
                ["k"] = Player.Kingdom,
                ["x"] = x,
                ["y"] = y,
                ["head"] = "H21",
                ["sex"] = 0,
                ["lordState"] = 1,
                ["country_code"] = "",
                ["titleId"] = 0,
                ["today_exchange"] = 0,
                ["equip_on"] = new JsonObject(),
                ["equip_bag"] = new JsonObject(),
            },
            ["user_info"] = new JsonObject
            {
                ["vip_lv"] = 0,
                ["vip_score"] = 0,
                ["vip_time"] = 0,
                ["p_i_l"] = 0,
                ["p_i_num"] = 0,
                ["score"] = new JsonObject
                {
                    ["D"] = 1000, ["G"] = 50_000, ["R"] = 50_000, ["W"] = 50_000, ["S"] = 50_000, ["I"] = 50_000, ["M"] = 0, ["HEP"] = 0, ["H_DUST"] = 0,
                },
            },
            ["svip_lv"] = 0,
            ["a_power"] = 100,
            ["a_power_t"] = now,
            ["stamina"] = 120,
            ["re_st"] = now,
            ["maincity"] = new JsonObject { ["building_list"] = new JsonObject(), ["queue"] = new JsonObject() },
            ["soldier_list"] = new JsonObject(),
            ["bagView"] = new JsonObject { ["item_list"] = new JsonObject(), ["hero_equip_new"] = new JsonObject() },
            ["heroView"] = new JsonObject { ["had"] = new JsonObject() },
            ["techView"] = new JsonObject { ["tech"] = new JsonObject() },
            ["highAttack"] = new JsonObject { ["pass"] = 0, ["rewardFlag"] = new JsonObject() },
            ["update_buff"] = new JsonObject(),
            ["time_buff"] = new JsonObject(),
            ["growth_stat"] = new JsonObject(),
            ["crystal"] = new JsonArray("", "", ""),
        };
    }
}
