using System.Diagnostics;
using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;
using Movra.Game.Tests.Monkey;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>
/// Base of tests that compare what the client and the server know about a player. The test sets the clock.
/// </summary>
/// <param name="initialData">JSON that new players start with, in addition to the usual data.</param>
/// <param name="now">The time at which the test begins, in Unix seconds.</param>
public abstract class SyncTest(string initialData, long now = 1_700_000_000) : PlayerTest(initialData)
{
    private static readonly string[] s_comparedPaths =
    [
        "user_info", "bagView", "maincity", "soldier_list", "techView", "wall_data", "alchemy_data", "shelter_data",
        "crystal", "lord", "stamina", "update_buff", "time_buff", "mainCityBuff", "churchView.water", "login_days_fn",
        "genius", "genius_point", "genius_page", "soldier_formation", "heroView.had",
    ];

    private protected ManualTimer Clock { get; } = new() { UtcNow = DateTimeOffset.FromUnixTimeSeconds(now) };

    protected override bool HasNpcActivity => false;

    protected ZubCityController City => Player.GetZubCityController();

    protected long Now => Clock.UtcNow.ToUnixTimeSeconds();

    public override void Dispose()
    {
        base.Dispose();
        Clock.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>
    /// Lowers the level of each building that is being upgraded or whose star isn't confirmed yet, because clients show
    /// the previous level.
    /// </summary>
    internal static void ShowPreviousLevels(JsonNode city, long now)
    {
        var upgradedSlots = city["queue"]!.AsObject().Where(queue => (long?)queue.Value!["time"] > now)
            .Select(queue => $"{queue.Value!["build_idu"]}").ToList();
        foreach (var (slot, building) in city["building_list"]!.AsObject())
            if (upgradedSlots.Contains(slot) || (int?)building!["tips"] > 0)
                building!["build_lv"] = (int)building["build_lv"]! - 1;
    }

    /// <summary>Fails if client and server differ. Returns the data on which they agree.</summary>
    protected List<string> CompareClientAndServer(string situation)
    {
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        WaitForPushes();
        // Reads the client's data first, because the reply to the request below changes it.
        var client = ListClientValues();
        client.Add($"energy={Player.GetMainActorController().energy}");
        var reply = JsonNode.Parse(Request("IndexAction.run").res.ToString())!;
        var server = ListServerValues(reply);
        server.Add($"energy={reply["a_power"]}");
        var (clientOnly, serverOnly) = (client.Except(server).ToList(), server.Except(client).ToList());
        Assert.True(clientOnly.Count + serverOnly.Count == 0,
            $"{situation}: the client has [{string.Join(", ", clientOnly)}], "
            + $"the server [{string.Join(", ", serverOnly)}]");
        return server;
    }

    /// <summary>
    /// Waits until the client has received all that the server has stored. Gives up after a few seconds, because the
    /// stored data may be older than the client's.
    /// </summary>
    protected void WaitForPushes()
    {
        const int MaxWait = 5;
        var watch = Stopwatch.StartNew();
        WaitFor(() =>
            watch.Elapsed.TotalSeconds > MaxWait
            || ListServerValues(ReadStoredData()).ToHashSet().SetEquals(ListClientValues()));

        JsonNode ReadStoredData() =>
            InTransaction(static tx =>
                SqlSession.ParseJson(tx.Sql.Value<string>("SELECT data FROM players WHERE id = 1")));
    }

    /// <summary>Returns the client's data as a list of entries like "lord.exp=20".</summary>
    private List<string> ListClientValues()
    {
        var data = JsonNode.Parse(Store.m_jsonTree.ToString())!;
        // Removes values that only the lord's profile contains. The server calculates them when the profile is
        // requested.
        foreach (var key in (string[])["gid", "gshortname", "status", "unionTitle", "stat", "buff_info", "lord_buff"])
            data["lord"]!.AsObject().Remove(key);
        return ListValues(data);
    }

    /// <summary>Returns the entries that the client should have, according to the server's data.</summary>
    private List<string> ListServerValues(JsonNode player)
    {
        ShowPreviousLevels(player["maincity"]!, Now);
        return ListValues(player);
    }

    private List<string> ListValues(JsonNode player)
    {
        // Ignores the state of a burning wall, because each side recalculates it every second.
        if (player["wall_data"]?["wall_info"] is JsonObject wall && (int?)wall["fire_type"] > 0)
            (wall["hp"], wall["fire_time"]) = (0, 0);
        return [.. s_comparedPaths.SelectMany(path =>
            ListValues(path, path.Split('.').Aggregate((JsonNode?)player, (node, key) => node?[key])))];
    }

    /// <summary>
    /// Lists each value with its path. Leaves out values that are 0 or empty, which count as absent, and the end times
    /// of finished constructions.
    /// </summary>
    private IEnumerable<string> ListValues(string path, JsonNode? node) => node switch
    {
        JsonObject tree => tree.SelectMany(member => ListValues($"{path}.{member.Key}", member.Value)),
        System.Text.Json.Nodes.JsonArray list =>
            list.SelectMany((entry, index) => ListValues($"{path}.{index}", entry)),
        _ when $"{node}" is "" or "0" || MayDiffer(path) => [],
        _ when path.EndsWith(".time", StringComparison.Ordinal)
            && path.StartsWith("maincity.queue", StringComparison.Ordinal)
            && (long)node! <= Now => [],
        _ => [$"{path}={node}"],
    };

    /// <summary>
    /// Whether a value may differ, because only one side uses it or because the client receives it later.
    /// </summary>
    private static bool MayDiffer(string path) =>
        path.Split('.') is ["maincity", "queue", _, "queue"]
            or ["lord", "hallows", "list", _, "hallow_id"]
            // A new day's VIP points and free draw reach the client with its next login.
            or ["user_info", "vip_score" or "vip_login" or "vip_next_score"] or ["maincity", "is_lottery_free"]
            or ["maincity", "building_list", _, "build_idu"]
            or ["bagView", "hero_equip_new", _, "unid"]
            or ["wall_data", "traps_data" or "fire_tips", ..];
}
