using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>What a player begins with.</summary>
internal static class NewPlayer
{
    /// <summary>What stands from the start, by slot. Clients hide what the castle's level doesn't open yet.</summary>
    private static readonly (string Slot, string Type)[] s_city =
    [
        ("1", "B1"), ("2", "B2"), ("3", "B13"), ("4", "B28"), ("5", "B30"), ("6", "B15"), ("7", "B35"),
        ("9", "B31"), ("10", "B29"), ("11", "B12"), ("12", "B14"), ("23", "B20"), ("27", "B34"),
        ("29", "B36"), ("41", "B7"), ("45", "B11"), ("61", "B6"), ("62", "B3"), ("63", "B17"),
    ];

    /// <summary>A little of many things, so that the bag is worth opening.</summary>
    private static readonly (string Item, long Count)[] s_bag =
    [
        ("EN1", 3), ("LEXP1", 2), ("VIPT1", 1), ("VIPS1", 2),
        ("CRYSTAL_BOX", 4), ("MILITARY_BOX", 1), ("EQUIP_PACK", 1), ("RANDOM_PACK", 3), ("GIFT_BOX", 1),
        ("RES_W1", 5), ("RES_R1", 5), ("RES_S1", 5), ("RES_I1", 3), ("SPD1", 10), ("SPDB2", 5), ("SPDR2", 3),
        ("SHIELD_8", 1), ("RESG3_R", 1), ("TRANSFER_RANDOM", 1), ("BUILD_HIRE", 1), ("CN1", 1),
    ];

    public static JsonObject Data(long id, long now)
    {
        var uidk = Player.UidkOf(id);
        var name = $"Lord{id}";
        return new JsonObject
        {
            ["id"] = id.ToString(),
            ["uidk"] = uidk,
            ["name"] = name,
            ["k"] = Player.Kingdom,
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
                    ["D"] = 1000, ["G"] = 50_000, ["R"] = 50_000, ["W"] = 50_000, ["S"] = 50_000, ["I"] = 50_000,
                    ["M"] = 0, ["HEP"] = 0, ["H_DUST"] = 0,
                },
            },
            ["svip_lv"] = 0,
            ["a_power"] = 100,
            ["a_power_t"] = now,
            ["stamina"] = 120,
            ["re_st"] = now,
            ["maincity"] = new JsonObject
            {
                ["building_list"] = Buildings(now),
                ["queue"] = new JsonObject
                {
                    ["1"] = new JsonObject { ["time"] = 0, ["start_time"] = 0, ["build_idu"] = "", ["queue"] = 1 },
                },
            },
            ["soldier_list"] = new JsonObject(),
            ["bagView"] = new JsonObject
            {
                ["item_list"] = s_bag.ToTree(),
                ["hero_equip_new"] = new JsonObject(),
            },
            ["heroView"] = new JsonObject { ["had"] = new JsonObject() },
            ["techView"] = new JsonObject { ["tech"] = new JsonObject() },
            ["highAttack"] = new JsonObject { ["pass"] = 0, ["rewardFlag"] = new JsonObject() },
            ["update_buff"] = new JsonObject(),
            ["time_buff"] = new JsonObject(),
            ["alchemy_data"] = new JsonObject { ["1"] = new JsonObject { ["id"] = "ESSENCE1" } },
            ["growth_stat"] = new JsonObject(),
            ["task_data"] = new JsonObject { ["grow_task"] = new JsonObject { ["GD_1"] = 1 } },
            ["actAuthority"] = new JsonObject { ["peace"] = 1, ["group_tech"] = 1, ["earth"] = 1 },
            ["crystal"] = new JsonArray("", "", ""),
        };
    }

    private static JsonObject Buildings(long now)
    {
        var list = new JsonObject();
        foreach (var (slot, type) in s_city)
            list[slot] = new JsonObject { ["build_id"] = type, ["build_lv"] = 1, ["build_idu"] = slot, ["start_time"] = now };
        return list;
    }
}
