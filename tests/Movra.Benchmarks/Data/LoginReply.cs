/*
 * Builds the JSON text of one large login reply for the tree benchmarks to parse. Create fills a
 * JsonObject tree from top to bottom with fixed values and with numbers from one seeded random
 * generator, and turns it into a string at the end. CreateTable makes the numbered sections, and
 * the bag, friends and mail are built in place. TreeBenchmarks reads info.user_info.score.G from
 * the result, so that path has to stay.
 */
using System.Text.Json.Nodes;

namespace Movra.Benchmarks.Data;

/// <summary>Creates a login reply as large as that of an advanced player.</summary>
public static class LoginReply
{
    public static string Create()
    {
        // The fixed seed gives the same numbers on each call, so runs can be compared. The numbers
        // depend on the order of the calls of Next: adding one in the middle changes the values
        // after it.
        var random = new Random(7);
        int Next(int max) => random.Next(max);
        // Tables are objects whose keys are numbers counted from 1, not arrays: a count of 4 gives
        // the keys "1" to "4". The row function gets the same number as the key.
        JsonObject CreateTable(int count, Func<int, JsonNode> row) =>
            new(Enumerable.Range(1, count).Select(i => KeyValuePair.Create($"{i}", (JsonNode?)row(i))));

        // The size comes mainly from the repeated sections. The bag, for example, has 2,500
        // members with keys in steps of 7, from "50000" for i = 0 to "67493" for i = 2499.
        var info = new JsonObject
        {
            ["k"] = 12, ["x"] = 340, ["y"] = 77, ["a_power"] = 18_345_991, ["uidk"] = "12_8834512",
            ["server_timezone"] = -5,
            ["lord"] = new JsonObject
            {
                ["uid"] = "8834512", ["name"] = "Ælfgifu of the Marsh", ["lv"] = 34, ["exp"] = 883_012,
                ["sword"] = 9123, ["k"] = 12, ["equip_on"] = CreateTable(8, i => $"{41_000 + i}"),
            },
            ["user_info"] = new JsonObject
            {
                ["vip_lv"] = 9,
                ["score"] = new JsonObject { ["G"] = 9_934_212, ["D"] = 1290, ["W"] = 88_123_991, ["S"] = 2_100_200 },
            },
            ["maincity"] = new JsonObject
            {
                ["building_list"] = CreateTable(220, i => new JsonObject
                {
                    ["build_id"] = $"{1000 + i}", ["build_lv"] = Next(30), ["pos"] = i, ["star"] = 0, ["end_time"] = 0,
                    ["is_lock"] = false,
                }),
                ["queue"] = CreateTable(4,
                    i => new JsonObject { ["build_idu"] = $"{i}", ["end_time"] = 1_790_000_000 + i,
                        ["helped"] = true }),
            },
            ["heroView"] = new JsonObject
            {
                ["had"] = CreateTable(240, i => new JsonObject
                {
                    ["id"] = $"{20_000 + i}", ["lv"] = Next(80), ["exp"] = Next(1_000_000), ["star"] = Next(6),
                    ["quality"] = Next(9), ["sword"] = Next(90_000), ["on_march"] = false,
                    ["skill"] = CreateTable(5, s => new JsonObject { ["id"] = $"{30_000 + s}", ["lv"] = Next(20) }),
                    ["equip"] = new JsonArray([.. Enumerable.Range(0, 6).Select(_ => (JsonNode)Next(50_000))]),
                    ["prop"] = new JsonObject
                    {
                        ["atk"] = Next(9000) / 8.0,
                        ["def"] = Next(9000) / 8.0,
                        ["hp"] = Next(90_000) / 8.0,
                        ["crit"] = 0.125,
                        ["speed"] = 2.75,
                    },
                }),
            },
            ["bagView"] = new JsonObject
            {
                ["item_list"] =
                    new JsonObject(Enumerable.Range(0, 2500)
                        .Select(i => KeyValuePair.Create($"{50_000 + 7 * i}", (JsonNode?)Next(900)))),
            },
            ["task_data"] = CreateTable(1500, i => new JsonObject
            {
                ["task_id"] = $"{70_000 + i}", ["process"] = Next(100), ["state"] = Next(3), ["sub_type"] = Next(60),
                ["time"] = 1_780_000_000 + Next(9_000_000),
            }),
            ["friendList"] = new JsonArray([.. Enumerable.Range(0, 200).Select(i => (JsonNode)new JsonObject
            {
                // The quotes inside the name have to be escaped in the text, so a parser can't
                // simply copy these strings.
                ["uidk"] = $"{i}_{Next(9_000_000)}", ["name"] = $"Warden \"{Next(9_000_000)}\"", ["lv"] = Next(40),
                ["a_power"] = Next(90_000_000), ["alliance"] = "Order of the Grey Tower", ["online"] = Next(2) == 1,
            })]),
            ["techView"] = new JsonObject
            {
                ["tech"] =
                    CreateTable(700, i => new JsonObject { ["id"] = $"{i}", ["lv"] = Next(10), ["end_time"] = 0 }),
            },
            ["mail"] = new JsonArray([.. Enumerable.Range(0, 700).Select(i => (JsonNode)new JsonObject
            {
                // The line break in the text below is written as an escape too. Every third mail
                // is read: those with i = 0, 3, 6 and so on.
                ["id"] = $"m{i}", ["title"] = "mail_title_22",
                ["text"] =
                    "Your scouts came back from the hills.\nThey found nothing of worth but a broken spear and the ashes of a camp.",
                ["items"] = new JsonArray("50001", "5", "G", "20000"), ["time"] = 1_788_000_000 + i,
                ["read"] = i % 3 == 0,
            })]),
        };
        return new JsonObject { ["msg"] = "ok", ["time"] = 1_790_001_234_567, ["info"] = info }
            .ToJsonString(new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
    }
}
