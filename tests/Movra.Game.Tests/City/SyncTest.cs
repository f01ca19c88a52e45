using System.Diagnostics;
using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;
using Movra.Game.Tests.Monkey;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>
/// Base class of tests that compare the client's data about a player with the server's. The server's clock stands still
/// until a test advances it.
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
    /// Lowers the level of each building that is being upgraded, or that has earned a star which the player hasn't
    /// confirmed yet. Until then, clients show the previous level.
    /// </summary>
    internal static void LowerUnfinishedLevels(JsonNode cityData, long now)
    {
        var upgradedSlots = cityData["queue"]!.AsObject().Where(queue => (long?)queue.Value!["time"] > now)
            .Select(queue => $"{queue.Value!["build_idu"]}").ToList();
        foreach (var (slot, building) in cityData["building_list"]!.AsObject())
            if (upgradedSlots.Contains(slot) || (int?)building!["tips"] > 0)
                building!["build_lv"] = (int)building["build_lv"]! - 1;
    }

    /// <summary>
    /// Fails if the client's data differ from the server's. Returns the server's data as entries like "lord.exp=20".
    /// </summary>
    protected List<string> CompareClientAndServer(string situation)
    {
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        WaitForPushes();
        // Reads the client's data first, because the reply to the request below changes it.
        var clientValues = ListClientValues();
        clientValues.Add($"energy={Player.GetMainActorController().energy}");
        var reply = JsonNode.Parse(Request("IndexAction.run").res.ToString())!;
        var serverValues = ListServerValues(reply);
        serverValues.Add($"energy={reply["a_power"]}");
        var (clientOnly, serverOnly) =
            (clientValues.Except(serverValues).ToList(), serverValues.Except(clientValues).ToList());
        Assert.True(clientOnly.Count + serverOnly.Count == 0,
            $"{situation}: the client has [{string.Join(", ", clientOnly)}], "
            + $"the server [{string.Join(", ", serverOnly)}]");
        return serverValues;
    }

    /// <summary>
    /// Waits until the client has received everything in the server's database. Gives up after 5 seconds, because the
    /// database may be older than the client's data.
    /// </summary>
    protected void WaitForPushes()
    {
        const int MaxWaitSeconds = 5;
        var watch = Stopwatch.StartNew();
        WaitFor(() =>
            watch.Elapsed.TotalSeconds > MaxWaitSeconds
            || ListServerValues(ReadStoredData()).ToHashSet().SetEquals(ListClientValues()));

        JsonNode ReadStoredData() =>
            InTransaction(static tx =>
                SqlSession.ParseJson(tx.Sql.Value<string>("SELECT data FROM players WHERE id = 1")));
    }

    /// <summary>Returns the client's data as a list of entries like "lord.exp=20".</summary>
    private List<string> ListClientValues()
    {
        var data = JsonNode.Parse(Store.m_jsonTree.ToString())!;
        // Removes values that only the lord's profile contains, because the server calculates them when the profile is
        // requested.
        foreach (var key in (string[])["gid", "gshortname", "status", "unionTitle", "stat", "buff_info", "lord_buff"])
            data["lord"]!.AsObject().Remove(key);
        return ListValues(data);
    }

    /// <summary>Returns the entries that the client should have, according to the server's data.</summary>
    private List<string> ListServerValues(JsonNode playerData)
    {
        LowerUnfinishedLevels(playerData["maincity"]!, Now);
        return ListValues(playerData);
    }

    private List<string> ListValues(JsonNode playerData)
    {
        // Ignores the state of a burning wall, because client and server recalculate it every second.
        if (playerData["wall_data"]?["wall_info"] is JsonObject wall && (int?)wall["fire_type"] > 0)
            (wall["hp"], wall["fire_time"]) = (0, 0);
        return [.. s_comparedPaths.SelectMany(path =>
            ListValues(path, path.Split('.').Aggregate((JsonNode?)playerData, (node, key) => node?[key])))];
    }

    /// <summary>
    /// Lists each value with its path. Leaves out empty values and zeros, values that may differ, and the end times of
    /// finished constructions.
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
    /// Whether the client's value may differ from the server's, because only one of them uses it or because the client
    /// receives it later.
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
