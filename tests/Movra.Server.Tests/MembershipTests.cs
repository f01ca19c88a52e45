/*
 * Plays alliance scenarios against a running TestGame and checks the replies, the socket pushes
 * and the stored rows. The game's first client acts as player 1 with the id "1_1", and AddPlayer
 * yields "2_1", "3_1" and "4_1" in the order of the calls, so reordering those calls changes whom
 * later requests name. The JSON given at the start sets a player's alliance and rank, where 9 is
 * the leader. Tests with sockets connect them through Connect before the actions whose pushes they
 * read, and ReadNextMemberPush consumes the messages in order.
 */
using System.Net.WebSockets;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class MembershipTests
{
    [Fact]
    public async Task Two_clients_see_each_others_changes_to_their_alliance()
    {
        await using var game = await TestGame.Start("""{"group":{"gid":"1","status":9}}""");
        using var ben = await game.AddPlayer("{}");
        using var playerSocket = await Connect(game.Client, "1_1");
        using var benSocket = await Connect(ben, "2_1");
        // Leaves out the player himself, so that the later check for npcCount + 2 shows that Ben
        // was added and that no NPC got lost.
        var npcCount = await game.GetNumber("group.member") - 1;

        // From here on, joining needs approval. The push has to be read now, or the next read
        // would return it in place of the one about Ben.
        await game.CallOk("GroupAction.setWait", ("wait", 1));
        Assert.Equal("2 1_1 9", await ReadNextMemberPush(playerSocket));
        // A "pass" of 0 means that the application is only waiting. A minute later Ben is still no
        // member, because this leader is a player; an NPC leader would have accepted him by then.
        Assert.Equal(0, (await ben.CallOk("GroupAction.join", ("gid", 1))).Int("pass"));
        game.Advance(60);
        Assert.Equal(0, (await ben.CallOk("GroupAction.myGroup")).Int("isMember"));

        await game.CallOk("GroupAction.agreeJoin", ("fid_arr", "2_1"));
        // The new member gets the push about his own admission too. The text reads type, id, rank:
        // type 1 for "2_1", who enters with rank 1.
        Assert.Equal(("1 2_1 1", "1 2_1 1"),
            (await ReadNextMemberPush(playerSocket), await ReadNextMemberPush(benSocket)));
        await game.CallOk("GroupAction.doTransfer", ("fid", "2_1"));
        // A transfer causes two pushes, and their order matters here: first the old leader drops
        // to rank 1, then the new one rises to 9.
        Assert.Equal(("2 1_1 1", "2 2_1 9"),
            (await ReadNextMemberPush(playerSocket), await ReadNextMemberPush(playerSocket)));
        var group = (await ben.CallOk("GroupAction.myGroup"))["group"];
        Assert.Equal(("Lord2", 9, npcCount + 2), (group.Text("cu_name"), group.Int("status"), group.Int("member")));

        // Works only after the transfer, since Ben now leads. The expelled player still receives
        // the push about himself, of type 3 and with the rank he had.
        await ben.CallOk("GroupAction.doKick", ("fid", "1_1"));
        Assert.Equal("3 1_1 1", await ReadNextMemberPush(playerSocket));
        Assert.Null((await game.GetPlayerData())["group"]);
        await ben.CallOk("GroupAction.doDismiss");
        Assert.Equal("alliance_dissolved", await game.CallForCode("GroupAction.viewInfo", ("gid", 1)));
        // Nobody may still point to the dissolved alliance, including its NPCs, who never had a
        // client.
        Assert.Empty(game.InTransaction(tx => tx.Lords.Where("alliance = 1")));
    }

    [Fact]
    public async Task A_call_for_supplies_reaches_all_members_but_the_caller()
    {
        await using var game = await TestGame.Start("""{"group":{"gid":"1","status":8}}""");
        using var ben = await game.AddPlayer("""{"group":{"gid":"1","status":1}}""");
        using var playerSocket = await Connect(game.Client, "1_1");
        using var benSocket = await Connect(ben, "2_1");
        await TestClient.SkipMessages(playerSocket);
        await TestClient.SkipMessages(benSocket);
        // Both members call before anything is read. If callers got their own notice, player 1's
        // socket would deliver "Lord1" first and the check for "Lord2" would fail.
        foreach (var callerId in new[] { 1, 2 })
            game.InTransaction(tx => tx.GetPlayer(1).Alliance!.CallForAid(LordSummary.Of(tx.GetPlayer(callerId))));
        Assert.Contains("Lord2", await TestClient.ReadNextNotice(playerSocket));
        Assert.Contains("Lord1", await TestClient.ReadNextNotice(benSocket));
    }

    [Fact]
    public async Task Members_cant_do_what_their_rank_doesnt_allow()
    {
        // Player 1 and the peer share rank 8, the novice "3_1" has rank 1, and the stranger "4_1"
        // belongs to alliance 2.
        await using var game = await TestGame.Start("""{"group":{"gid":"1","status":8}}""");
        using var peer = await game.AddPlayer("""{"group":{"gid":"1","status":8}}""");
        using var novice = await game.AddPlayer("""{"group":{"gid":"1","status":1}}""");
        using var stranger = await game.AddPlayer("""{"group":{"gid":"2","status":1}}""");
        // Compared with the same list at the end, as text, to show that none of the refused
        // requests changed a member or a rank.
        var before = (await game.CallOk("GroupAction.member"))["member"]!.ToJsonString();

        (TestClient Client, string Action, string Fields)[] attempts =
        [
            (peer, "doKick", "fid=3_1,1_1"), (peer, "doKick", "fid=4_1"), (peer, "doDismiss", ""),
            (peer, "doTransfer", "fid=3_1"),
            (peer, "setGrade", "fid=3_1&grade=8"), (peer, "setGrade", "fid=3_1&grade=3"),
            (peer, "setGrade", "fid=1_1&grade=1"),
            (novice, "setWait", "wait=1"),
        ];
        // One forbidden id spoils a whole list: "3_1,1_1" is refused because of the equal rank of
        // "1_1", although it also names a novice. The action is part of the compared pair so that
        // a failure shows which attempt it was.
        foreach (var (client, action, fields) in attempts)
            Assert.Equal((action, "msg_code_208"),
                (action, (await client.Call($"GroupAction.{action}", TestGame.Fields(fields))).Text("msg")));
        // These three requests fail for reasons other than rank: "4_1" never applied, he already
        // has an alliance, and for the same reason he can't apply to another.
        Assert.Equal(
            "union_application_gone", (await peer.Call("GroupAction.agreeJoin", ("fid_arr", "4_1"))).Text("msg"));
        Assert.Equal("union_lord_joined", (await peer.Call("GroupAction.inviteUid", ("fidk", "4_1"))).Text("msg"));
        Assert.Equal("union_joined_already", (await stranger.Call("GroupAction.join", ("gid", 1))).Text("msg"));

        Assert.Equal(before, (await game.CallOk("GroupAction.member"))["member"]!.ToJsonString());
    }

    [Fact]
    public async Task An_invitation_admits_a_lord_once_whatever_the_alliance_requires()
    {
        await using var game = await TestGame.Start("""{"group":{"gid":"1","status":9}}""");
        using var ben = await game.AddPlayer("{}");
        await game.CallOk("GroupAction.setWait", ("wait", 1));
        // No lord can exceed this limit, so only an invitation can get Ben in.
        await game.CallOk("GroupAction.powerLimitSetting", ("num", int.MaxValue));
        Assert.Equal("union_too_weak", (await ben.Call("GroupAction.join", ("gid", 1))).Text("msg"));

        await game.CallOk("GroupAction.inviteUid", ("fidk", "2_1"));
        // The alliance still demands approval, but for the invited lord "wait" is 0 and joining
        // passes at once.
        Assert.Equal(0, (await ben.CallOk("GroupAction.viewInfo", ("gid", 1)))["group"].Int("wait"));
        Assert.Equal(1, (await ben.CallOk("GroupAction.join", ("gid", 1))).Int("pass"));
        await ben.CallOk("GroupAction.doQuit");
        // Lifts the power limit so that only the approval rule remains. The next join then yields
        // 0 instead of 1, which shows that the invitation was used up.
        await game.CallOk("GroupAction.powerLimitSetting", ("num", 0));
        Assert.Equal(0, (await ben.CallOk("GroupAction.join", ("gid", 1))).Int("pass"));

        await game.CallOk("GroupAction.agreeJoin", ("fid_arr", "2_1"));
        await game.CallOk("GroupAction.doKick", ("fid", "2_1"));
        await ben.CallOk("GroupAction.join", ("gid", 1));
        await game.CallOk("GroupAction.agreeJoin", ("fid_arr", "2_1"));
        await game.CallOk("GroupAction.doDismiss");
        // Joining by invitation and quitting leave no letter, so the five letters are the
        // invitation, two approvals, one expulsion and the dissolution.
        Assert.Equal(["union_invited", "union_accepted", "union_expelled", "union_accepted", "union_dissolved"],
            game.InTransaction(tx =>
                tx.Sql.Column<string>("SELECT body ->> 'key' FROM letters WHERE player = 2 ORDER BY id")));
    }

    [Fact]
    public async Task Alliances_with_free_seats_are_recommended_first()
    {
        await using var game = await TestGame.Start();
        var gid = (await game.CallOk("GroupAction.groupRanking", ("page", 1)))["rank"]![0].Text("gid");
        // Moves 50 other lords into the alliance that was ranked first, to use up its seats. "id >
        // 1" keeps the player himself out of it.
        game.InTransaction(tx =>
            tx.Sql.Run(
                "UPDATE lords SET alliance = @0 WHERE id IN (SELECT id FROM lords WHERE id > 1 LIMIT 50)", gid));

        var rank = (await game.CallOk("GroupAction.groupRanking", ("page", 1)))["rank"]!.AsArray();

        Assert.NotEqual(gid, rank[0].Text("gid"));
    }

    [Fact]
    public async Task An_NPC_leader_accepts_within_a_minute_and_other_applications_end()
    {
        await using var game = await TestGame.Start();
        await game.CallOk("GroupAction.join", ("gid", 3));
        await game.CallOk("GroupAction.join", ("gid", 6));
        Assert.Equal(0, await game.GetNumber("group.status"));
        game.Advance(60);
        Assert.Equal(1, await game.GetNumber("group.status"));
        await game.CallOk("GroupAction.doQuit");
        // If the application to alliance 6 had outlived the first admission, its leader would
        // accept it in this second minute and the status would be 1 again.
        game.Advance(60);
        Assert.Equal((0, 0),
            (await game.GetNumber("group.status"), game.InTransaction(tx => Alliance.Find(tx, 6)!.Applications.Count)));
    }

    [Theory]
    [InlineData("mid", 7)]
    [InlineData("late", 9)]
    public async Task Players_who_start_at_a_higher_level_have_an_alliance_that_survives_if_they_leave(
        string startingState, int rank)
    {
        await using var game = await TestGame.Start(startingState: startingState);
        var group = (await game.GetPlayerData())["group"];
        Assert.Equal(rank, group.Int("status"));
        await game.CallOk("GroupAction.doQuit");
        var members = (await game.CallOk("GroupAction.member", ("gid", group.Text("gid"))))["member"]!.AsArray();
        // The player's departure costs one member, and exactly one leader must remain. With the
        // "late" state the player was the leader himself, so somebody has to succeed him.
        Assert.Equal((group.Int("member") - 1, 1), (members.Count, members.Count(member => member.Int("status") == 9)));
    }

    /// <summary>
    /// Opens a socket and identifies its player with request 1010. The id must belong to the client
    /// whose ticket is sent. In the raw string only doubled braces insert values; single ones are
    /// JSON.
    /// </summary>
    private static async Task<ClientWebSocket> Connect(TestClient client, string uidk)
    {
        var socket = await client.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"{{uidk}}","ticket":"{{client.Ticket}}"}""");
        return socket;
    }

    /// <summary>
    /// Waits for the next message about an alliance member, and returns its type and the member's id and rank.
    /// </summary>
    private static async Task<string> ReadNextMemberPush(ClientWebSocket socket) =>
        await TestClient.ReadNext(socket) is { Number: 1070 } frame && JsonNode.Parse(frame.Text) is var push
            ? $"{push.Text("type")} {push.Text("memberData.uid")} {push.Text("memberData.status")}"
            : await ReadNextMemberPush(socket);
}
