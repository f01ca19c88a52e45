/*
 * Sends lists of written-out requests to one game and compares the player's complete data before
 * and after each of them. The first test runs the requests that must be refused, then the same
 * kinds of request with a valid count, then those that may take effect only once. Because they
 * share one player, the order matters: the valid requests use up what the player owns. The second
 * test checks that gift codes can't be downloaded, neither in the script bundle nor by a path that
 * leaves the download folder.
 */
using System.IO.Compression;
using System.Net;

namespace Movra.Server.Tests;

/// <summary>Checks that players gain nothing by sending manipulated requests.</summary>
public class CheatTests
{
    /// <summary>
    /// Holds what the valid requests consume, such as hurt soldiers to cure, hurt traps to repair
    /// and crystals to combine. Without this stock they would fail even with a count of 1.
    /// </summary>
    private const string InitialData = """
        {"user_info":{"vip_lv":3,"vip_score":1000,"score":{"D":100000}},"soldier_list":{"S1":{"sum":30,"curnum":20,"hurt":10}},
         "compensate_reward":{"D":5},
         "wall_data":{"traps_list":{"T1":{"sum":10,"hurt":5}}},"heroView":{"had":{"H1":{"lv":1}}},
         "bagView":{"item_list":{"PW1":1,"CSL1_1":8}}}
        """;

    /// <summary>
    /// Requests in which "#" stands for a count. They must succeed with a count of 1 (4 for combining crystals) and
    /// fail with impossible counts.
    /// </summary>
    private static readonly string[] s_requestsWithCount =
    [
        "ItemAction.useAllItem itemId=RES_W1&itemNum=#",
        "ItemAction.useAllItem itemId=RES_W1&itemNum=#&isDiamond=2",
        "ItemAction.openbag item_id=CRYSTAL_BOX&item_num=#",
        "ShopAction.buy item_id=SPD3&item_num=#",
        "ShopAction.buy item={\"GEM_BOX1\":#}",
        "FeedAction.addVipPoint item_id=VIPS1&num=#",
        "LordAction.addLordStamina item_id=PW1&item_num=#",
        "GemAction.crystalCompose bef=CSL1_1&num=#",
        "BuildingAction.buySecondQueue item_id=BUILD_HIRE&num=#",
        "BuildingAction.trainSoldier build_idu=41&soldier_id=S1&num_soldier=#&quick=1",
        "BuildingAction.fireSoldier soldier_id=S1&num_soldier=#",
        "BuildingAction.cureSoldier build_idu=63&cure_json={\"S1\":#}&type=1",
        "BuildingAction.trainTraps id=T1&num=#&quick=1",
        "BuildingAction.trapsRepair traps_list={\"T1\":#}",
        "BuildingAction.shelter time_id=1&formation={\"soldier\":{\"S1\":#}}",
    ];

    /// <summary>
    /// An entry is an action, one space and the fields. Send splits at spaces, so the fields
    /// themselves must not contain any.
    /// </summary>
    private static readonly string[] s_forbiddenRequests =
    [
        // Keys that contain a path, such as "1.reward", and things that don't exist or that the player doesn't have.
        "FeedAction.getAccuLoginReward index=1.reward",
        "FeedAction.getAccuLoginReward index=2",
        "FriendAction.combineDiamond type=1.item",
        "AttackAction.setFormation form=100&form_json={\"1\":{\"heroidu\":\"H1.lv\",\"hero_pos\":1}}",
        "AttackAction.setFormation form=100&form_json={\"1\":{\"heroidu\":\"H2\",\"hero_pos\":1}}",
        "BuildingAction.buildingUpgrade build_idu=99&queue=1",
        "BuildingAction.buildingUpgrade build_idu=23&queue=2",
        "TaskAction.getTaskRewardH5 id=GD_2",
        "WorldwarAction.prisonRelease uid=1",
        // Values outside the allowed range or format.
        "AttackAction.setSoldierFormation type=-1",
        "LordAction.setSex sex=99999999999",
        "UserAction.setCountryCode code=[FF0000]",
        "ChatAction.setChatLang lang=" + new string('x', 5000),
        // Payments for a pack that wasn't ordered, for another player's order, and with a wrong price.
        "pelmoUserMgr/pay price=4&userdata={\"c_order_id\":\"1_a\",\"recharge_id\":\"302\"}",
        "pelmoUserMgr/pay price=4&userdata={\"c_order_id\":\"2_a\",\"recharge_id\":\"301\"}",
        "pelmoUserMgr/pay price=0&userdata={\"c_order_id\":\"1_a\",\"recharge_id\":\"301\"}",
    ];

    /// <summary>
    /// Entries without fields end in a space on purpose. It makes the split return an empty second
    /// part, and without it Send would fail with an index out of range.
    /// </summary>
    private static readonly string[] s_requestsAllowedOnce =
    [
        "FeedAction.getAccuLoginReward index=1",
        "FeedAction.getCompensateReward ",
        "FeedAction.activateSerialNumber code=welcome",
        "SurveyAction.submit ",
        "UserAction.starRating ",
        "pelmoUserMgr/pay price=4&userdata={\"c_order_id\":\"1_a\",\"recharge_id\":\"301\"}",
    ];

    [Fact]
    public async Task Invalid_requests_are_refused_and_change_nothing()
    {
        await using var game = await TestGame.Start(InitialData);
        // Orders pack 301 twice. A repeated payment for the first order thus can't be turned down
        // merely because no order for the pack is left.
        await game.CallOk("ShopAction.buyDiamond", ("type", 301));
        await game.CallOk("ShopAction.buyDiamond", ("type", 301));
        await game.GetPlayerData();
        // Covers zero, negative numbers and overflow. If 4294967300 were cut to 32 bits, it would
        // turn into a harmless 4, and 1e30 exceeds even 64 bits.
        string[] counts = ["0", "-1", "-4", "-2147483648", "2147483644", "4294967300", "1e30"];

        // The request text is part of the compared tuple, so that a failure shows which request
        // caused it.
        foreach (var request in s_forbiddenRequests.Concat(
            s_requestsWithCount.SelectMany(request => counts.Select(count => request.Replace("#", count)))))
            Assert.Equal((request, false, false), await Send(request));
        foreach (var request in s_requestsWithCount.Select(request =>
            request.Replace("#", request.Contains("Compose") ? "4" : "1")))
            Assert.Equal((request, true, true), await Send(request));
        foreach (var request in s_requestsAllowedOnce)
        {
            Assert.Equal((request, true, true), await Send(request));
            // Only the data is compared here. The repetition may be answered with any code, as
            // long as it has no effect.
            Assert.False((await Send(request)).Changes, request);
        }

        async Task<(string Request, bool IsTaken, bool Changes)> Send(string request)
        {
            // Takes the data before the call as text, so that a difference anywhere in it counts
            // as a change.
            var (parts, before) = (request.Split(' '), (await game.GetPlayerData()).ToJsonString());
            var code = await game.CallForCode(parts[0], TestGame.Fields(parts[1]));
            return (request, code == "ok", before != (await game.GetPlayerData()).ToJsonString());
        }
    }

    [Fact]
    public async Task Gift_codes_are_not_among_the_downloads()
    {
        await using var game = await TestGame.Start();
        // Opens the newest bundle, because the folder can also contain bundles of earlier builds.
        var newestBundle = Directory.GetFiles(TestGame.DownloadFolder, "script_*.zip", SearchOption.AllDirectories)
            .MaxBy(File.GetLastWriteTimeUtc);
        using var bundle = ZipFile.OpenRead(newestBundle!);
        Assert.DoesNotContain(bundle.Entries, entry => entry.Name.StartsWith("gift_code"));
        // The escaped slash keeps "..%2fserver" a single path segment. With a plain slash, the
        // client would resolve the two dots itself and the server would never see them.
        Assert.Equal(HttpStatusCode.NotFound,
            (await game.Client.Http.GetAsync("download/..%2fserver/gift_code.json")).StatusCode);
    }
}
