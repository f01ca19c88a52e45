using System.Diagnostics;
using System.Text.Json.Nodes;
using Movra.Game.Tests.Items;
using Movra.Game.Tests.Monkey;
using Movra.Server;

namespace Movra.Game.Tests.City;

/// <summary>
/// Base of tests that hold what the client keeps of a player against the server. The test turns the clock.
/// </summary>
/// <param name="beginning">As for <see cref="ServerTest"/>.</param>
/// <param name="now">When it begins, in Unix seconds.</param>
public abstract class SyncTest(string beginning, long now = 1_700_000_000) : PlayerTest(beginning)
{
    private static readonly string[] s_kept =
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

    /// <summary>A building that is being raised, or waits for its star, shows the level before.</summary>
    internal static void ShowAsClientsDo(JsonNode city, long now)
    {
        var raised = city["queue"]!.AsObject().Where(queue => (long?)queue.Value!["time"] > now)
            .Select(queue => $"{queue.Value!["build_idu"]}").ToList();
        foreach (var (slot, building) in city["building_list"]!.AsObject())
            if (raised.Contains(slot) || (int?)building!["tips"] > 0)
                building!["build_lv"] = (int)building["build_lv"]! - 1;
    }

    /// <summary>Fails where the two differ, and gives what they agree on.</summary>
    protected List<string> Compare(string what)
    {
        WaitFor(() => !GlobalManager.requestMgr.isBusy);
        HearPushes();
        // A reply changes the store, so the client is heard first.
        var client = Kept();
        client.Add($"energy={Player.GetMainActorController().energy}");
        var told = JsonNode.Parse(Request("IndexAction.run").res.ToString())!;
        var server = Told(told);
        server.Add($"energy={told["a_power"]}");
        var (own, missed) = (client.Except(server).ToList(), server.Except(client).ToList());
        Assert.True(own.Count + missed.Count == 0,
            $"{what}: the client has [{string.Join(", ", own)}], the server [{string.Join(", ", missed)}]");
        return server;
    }

    /// <summary>
    /// Waits until the client has all that the server has stored; not for long, as that may be behind the time.
    /// </summary>
    protected void HearPushes()
    {
        const int LongestWait = 5;
        var watch = Stopwatch.StartNew();
        WaitFor(() => watch.Elapsed.TotalSeconds > LongestWait || Told(Stored()).ToHashSet().SetEquals(Kept()));

        JsonNode Stored() =>
            InTransaction(static tx =>
                SqlSession.ParseJson(tx.Sql.Value<string>("SELECT data FROM players WHERE id = 1")));
    }

    /// <summary>What the client has.</summary>
    private List<string> Kept()
    {
        var kept = JsonNode.Parse(Store.m_jsonTree.ToString())!;
        // The lord's profile tells these besides; the server works them out when it is asked.
        foreach (var key in (string[])["gid", "gshortname", "status", "unionTitle", "stat", "buff_info", "lord_buff"])
            kept["lord"]!.AsObject().Remove(key);
        return Facts(kept);
    }

    /// <summary>What it should have, by the server's data.</summary>
    private List<string> Told(JsonNode player)
    {
        ShowAsClientsDo(player["maincity"]!, Now);
        return Facts(player);
    }

    private List<string> Facts(JsonNode player)
    {
        // While the wall burns, either side works out by the second how much is left.
        if (player["wall_data"]?["wall_info"] is JsonObject wall && (int?)wall["fire_type"] > 0)
            (wall["hp"], wall["fire_time"]) = (0, 0);
        return [.. s_kept.SelectMany(path =>
            Facts(path, path.Split('.').Aggregate((JsonNode?)player, (node, key) => node?[key])))];
    }

    /// <summary>
    /// Every value that matters with its path. What is 0 or empty is as good as absent, and so is the end of work that
    /// is over.
    /// </summary>
    private IEnumerable<string> Facts(string path, JsonNode? node) => node switch
    {
        JsonObject tree => tree.SelectMany(member => Facts($"{path}.{member.Key}", member.Value)),
        System.Text.Json.Nodes.JsonArray list => list.SelectMany((entry, index) => Facts($"{path}.{index}", entry)),
        _ when $"{node}" is "" or "0" || IsBookkeeping(path) => [],
        _ when path.EndsWith(".time", StringComparison.Ordinal)
            && path.StartsWith("maincity.queue", StringComparison.Ordinal)
            && (long)node! <= Now => [],
        _ => [$"{path}={node}"],
    };

    /// <summary>What one side notes for itself only.</summary>
    private static bool IsBookkeeping(string path) =>
        path.Split('.') is ["maincity", "queue", _, "queue"]
            or ["lord", "hallows", "list", _, "hallow_id"]
            // A new day's VIP points and free draw reach the client with its next login.
            or ["user_info", "vip_score" or "vip_login" or "vip_next_score"] or ["maincity", "is_lottery_free"]
            or ["maincity", "building_list", _, "build_idu"]
            or ["bagView", "hero_equip_new", _, "unid"]
            or ["wall_data", "traps_data" or "fire_tips", ..];
}
