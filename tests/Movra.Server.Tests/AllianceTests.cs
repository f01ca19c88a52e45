/*
 * Plays alliance scenes against a running test server. Clients send the same requests as players,
 * and InTransaction reads the game state or sets up what would take long to reach by requests,
 * such as a leader's absence. The lord of game.Client has id 1, and each AddPlayer gets the next
 * id, so the order of these calls decides whom 2_1 or 3_1 in a request means. Time passes only as
 * far as a test needs it, through Advance. Alliance 1 exists from the start and has NPC members;
 * other alliances are founded through CreateAlliance.
 */
using System.Net.WebSockets;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class AllianceTests
{
    /// <summary>
    /// A lord without an alliance who has 5000 diamonds, the score D. Tests compare balances with
    /// this amount, so changing it changes their expected numbers.
    /// </summary>
    private const string RichPlayer = """{"user_info":{"score":{"D":5000}}}""";
    /// <summary>
    /// An ordinary member of alliance 1 with two buildings and plenty of resources. The tests
    /// upgrade building 2 to have work that allies can help with.
    /// </summary>
    private const string PlayerWithBuildings = """
        {"group":{"gid":"1","status":1},"user_info":{"score":{"S":9000000,"W":9000000,"R":9000000,"I":9000000}},
         "maincity":{"building_list":{"1":{"build_lv":12},"2":{"build_lv":11}}}}
        """;
    /// <summary>
    /// In seconds, like tx.Now and Advance.
    /// </summary>
    private const long Day = 86400;

    /// <summary>
    /// Requests that succeed, each with the lowest rank that may send it. Their order matters, because agreeJoin admits
    /// the lord without an alliance and doDismiss dissolves the alliance.
    /// </summary>
    private static readonly (int MinRank, string Action, string Fields)[] s_allowedRequests =
    [
        (1, "checkGroupHelp", ""), (1, "groupTitleView", ""), (1, "findGroupPOS", ""), (7, "inviteUid", "fidk=5_1"),
        (8, "viewJoinList", ""), (8, "setWait", "wait=1"), (8, "powerLimitSetting", "num=5"), (8, "sendRecruitTip", ""),
        (8, "setMessage", "type=inner&msg=Hi"), (8, "setGroupLang", "lang=de"), (8, "setCountryCode", "code=FR"),
        (9, "changeName", "type=2&name=Oathkeepers"), (9, "setGroupImg", "id=BAN7"), (9, "setMerge", "open=1"),
        (9, "applyMergeView", "gid=2"), (9, "setGroupTitle", "fuidk=2_1&title_id=1"),
        (9, "cleanGroupTitle", "fuidk=2_1&title_id=1"),
        (8, "refuseJoin", "fid_arr=2_1"), (8, "agreeJoin", "fid_arr=5_1"), (9, "doDismiss", ""),
    ];

    /// <summary>
    /// Requests that always fail: because of the sender's rank if it is below the given rank, otherwise for another
    /// reason.
    /// </summary>
    private static readonly (int MinRank, string Action, string Fields)[] s_impossibleRequests =
    [
        (1, "doDonate", "tech_id=none&type=1"), (1, "buyItem", "itemid=none&buy_num=1"), (1, "leaderManager", ""),
        (8, "techUpgrade", "tech_id=none"), (8, "setRecommendTech", "tech_id=none"),
        (8, "setGroupSkill", "tech_id=none"),
        (9, "changeKid", ""), (9, "applyMerge", "gid=0"), (9, "cancelMerge", "gid=0"), (9, "refuseMerge", "gid=0"),
        (9, "agreeMerger", "gid=0"),
    ];

    [Fact]
    public async Task Each_action_requires_its_rank()
    {
        // The order gives the ids used in the request lists: the deputy is 2_1 and the stranger,
        // who is admitted by agreeJoin, is 5_1.
        await using var game = await TestGame.Start(PlayerWithRank(9));
        using var deputy = await game.AddPlayer(PlayerWithRank(8));
        using var officer = await game.AddPlayer(PlayerWithRank(7));
        using var member = await game.AddPlayer(PlayerWithRank(1));
        using var stranger = await game.AddPlayer(RichPlayer);
        (int Rank, TestClient Client)[] lords =
            [(0, stranger), (1, member), (7, officer), (8, deputy), (9, game.Client)];

        // Loads the leader's data, so that he counts as having been online. Otherwise members could replace him.
        await game.GetPlayerData();
        // With wait on, the stranger's join stays an application. agreeJoin needs it later, and
        // until then he counts as rank 0.
        await game.CallOk("GroupAction.setWait", ("wait", 1));
        await stranger.CallOk("GroupAction.join", ("gid", 1));
        // Sends each request from every lord up to the given rank, lowest first. Lower ranks must
        // get the error for their rank, and the exact rank any other reply. For techUpgrade, ranks
        // 0, 1 and 7 are refused for their rank and 8 for the unknown tech. Action and rank are in
        // the compared tuples so that a failure shows which request went wrong.
        foreach (var (minRank, action, fields) in s_impossibleRequests)
            foreach (var (rank, client) in lords.Where(lord => lord.Rank <= minRank))
                Assert.Equal((action, rank, rank < minRank),
                    (action, rank,
                        (await client.Call("GroupAction." + action, TestGame.Fields(fields))).Text(
                            "msg") == GetRankErrorCode(rank)));
        // Mail of type 3 goes to the alliance and is refused to rank 1, but rank 7 may send it.
        Assert.Equal(
            "send_only_R2", (await member.Call("MailAction.writeMail", ("tp", 3), ("content", "All"))).Text("msg"));
        await officer.CallOk("MailAction.writeMail", ("tp", 3), ("content", "All"));
        // The lord without an alliance has become a member before doDismiss is sent, because agreeJoin admits him.
        foreach (var (minRank, action, fields) in s_allowedRequests)
            foreach (var (rank, client) in lords.Where(lord => lord.Rank <= minRank))
                Assert.Equal(
                    (action, rank, rank == minRank ? "ok" : GetRankErrorCode(action == "doDismiss" ? 1 : rank)),
                    (action, rank, (await client.Call("GroupAction." + action, TestGame.Fields(fields))).Text("msg")));

        // A lord without an alliance gets a code of his own, whatever he asks for.
        static string GetRankErrorCode(int rank) => rank == 0 ? "guild_NeedAlliance" : "msg_code_208";
    }

    /// <summary>
    /// Each case lists the actions that succeed, joined by spaces in the order they are tried. Rank
    /// 0 stands for a lord without an alliance.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "")]
    [InlineData(1, 1, "")]
    [InlineData(7, 1, "setGrade")]
    [InlineData(7, 8, "")]
    [InlineData(8, 8, "")]
    [InlineData(8, 7, "setGrade doKick")]
    [InlineData(9, 8, "setGrade doTransfer")]
    [InlineData(9, 0, "")]
    public async Task Only_higher_ranks_can_demote_or_expel_and_only_the_leader_can_appoint_a_successor(int ownRank,
        int targetRank,
        string allowedActions)
    {
        await using var game = await TestGame.Start(ownRank > 0 ? PlayerWithRank(ownRank) : RichPlayer);
        using var target = await game.AddPlayer(targetRank > 0 ? PlayerWithRank(targetRank) : RichPlayer);
        var succeededActions = new List<string>();

        // The order matters, as each success changes the ranks for the next request. In the case
        // of 9 against 8, setGrade lowers the target to 1 and doTransfer makes him leader, so the
        // former leader can no longer expel him and doKick is missing from the result.
        foreach (var action in (string[])["setGrade", "doTransfer", "doKick"])
            if ((await game.Client.Call("GroupAction." + action, ("fid", "2_1"), ("grade", 1))).Text("msg") == "ok")
                succeededActions.Add(action);

        Assert.Equal(allowedActions, string.Join(' ', succeededActions));
    }

    [Fact]
    public async Task Accepting_or_expelling_several_lords_skips_those_who_have_left()
    {
        await using var game = await TestGame.Start(PlayerWithRank(9));
        using var first = await game.AddPlayer(RichPlayer);
        using var second = await game.AddPlayer(RichPlayer);
        // Enters the applications of lords 2 and 3 directly, without depending on whether the
        // alliance admits lords at once.
        void SendApplications() => game.InTransaction(tx =>
        {
            tx.GetPlayer(1).Alliance!.Apply(tx.GetPlayer(2));
            tx.GetPlayer(1).Alliance!.Apply(tx.GetPlayer(3));
        });
        // Returns those of the ids 2 and 3 that are in the alliance of lord 1, such as "3", or an
        // empty text if neither is.
        string GetMemberIds() => game.InTransaction(tx => string.Join(
            ' ', ((long[])[2, 3]).Where(id => tx.GetPlayer(id).AllianceId == tx.GetPlayer(1).AllianceId)));

        SendApplications();
        // Lord 2 withdraws, but the leader's list still names him, as an outdated screen would.
        // The call must succeed and admit only lord 3.
        await first.CallOk("GroupAction.cancelJoin", ("gid", game.InTransaction(tx => tx.GetPlayer(1).AllianceId)));
        await game.CallOk("GroupAction.agreeJoin", ("fid_arr", "2_1,3_1"));
        Assert.Equal("3", GetMemberIds());
        // Lord 2 was never admitted. He is skipped again, and lord 3 is still expelled.
        await game.CallOk("GroupAction.doKick", ("fid", "2_1,3_1"));
        Assert.Equal("", GetMemberIds());
    }

    [Fact]
    public async Task Bad_names_and_texts_are_refused_and_cost_nothing()
    {
        await using var game = await TestGame.Start(RichPlayer);
        // The tag of an existing alliance. It is tried in lower case, which shows that tags are
        // compared without regard to case.
        var takenTag = game.InTransaction(tx => Alliance.Find(tx, 1)!.Tag);
        (string Name, string Tag, string Code)[] attempts =
        [
            ("", "OAK", "clan_function_80"), ("Thirteen long", "OAK", "clan_function_80"),
            ("[b]Oak", "OAK", "clan_function_80"),
            ("Oak{0}", "OAK", "clan_function_80"), ("Oak", "OAKEN", "clan_tag_unfit"),
            ("Oak", takenTag.ToLowerInvariant(), "clan_function_79"),
        ];
        // The attempts cover an empty name, 13 letters, markup, a placeholder, a tag of five
        // letters and a taken tag.
        foreach (var (name, tag, code) in attempts)
            Assert.Equal(
                code, await game.CallForCode("GroupAction.create", ("name", name), ("shortName", tag), ("img", "BAN1"),
                    ("lang", "en")));
        // None of the refused attempts may have taken the price of founding.
        Assert.Equal(5000, await game.GetNumber("user_info.score.D"));

        var gid = await CreateAlliance(game.Client, "Oak");
        // The two spellings of the word get different codes, so this check does heed case.
        foreach (var (name, code) in new[] { ("Oak", 1), ("OAK", 0) })
            Assert.Equal(code, (await game.CallOk("GroupAction.checkName", ("name", name), ("type", 2))).Int("code"));
        // Fifteen line breaks are too many even though the text is short, 201 letters are too
        // long, and a blank message has its own code.
        Assert.Equal(
            "ask_41", await game
                .CallForCode("GroupAction.setMessage", ("type", "inner"), ("msg", new string('\n', 15))));
        Assert.Equal(
            "ask_41", await game
                .CallForCode("GroupAction.setGroupMessage", ("gid", gid), ("msg", new string('a', 201))));
        Assert.Equal(
            "msg_impossible_check", await game.CallForCode("GroupAction.setGroupMessage", ("gid", gid), ("msg", " ")));
    }

    [Fact]
    public async Task Only_one_of_two_lords_can_join_when_one_seat_is_left()
    {
        await using var game = await TestGame.Start();
        using var other = await game.AddPlayer("{}");
        // Moves lords from elsewhere into alliance 1 until it has 49 members. With 30 members, for
        // example, 19 are moved. The ids 1 and 2 are left out because these two lords will compete
        // for the last seat.
        game.InTransaction(tx => tx.Sql.Run(
            "UPDATE lords SET alliance = 1 WHERE id IN (SELECT id FROM lords WHERE id > 2 AND alliance <> 1 LIMIT @0)",
            49 - Alliance.Find(tx, 1)!.Members.Count));

        // Both requests are started before either is awaited, so that they can overlap on the
        // server.
        var replies = await Task.WhenAll(
            game.Client.Call("GroupAction.join", ("gid", 1)), other.Call("GroupAction.join", ("gid", 1)));

        // Either lord may win, so the replies are sorted before they are compared.
        Assert.Equal(["ok", "union_full"], replies.Select(reply => reply.Text("msg")).Order());
    }

    [Fact]
    public async Task An_ally_can_help_once_earns_coins_and_shortens_the_work()
    {
        await using var game = await TestGame.Start(PlayerWithBuildings);
        using var ally = await game.AddPlayer(PlayerWithRank(1));
        await game.CallOk("BuildingAction.buildingUpgrade", ("build_idu", 2), ("queue", 1));
        var requestReply = await game.CallOk("GroupAction.askGroupHelp", ("type", 1), ("build_idu", 2));
        // Names the lord who asked, not the one who helps. The same fields therefore serve for the
        // owner's attempt and for the ally's.
        var helpFields = TestGame.Fields("fid=1_1&type=1&build_idu=2");

        // Nobody can help himself. The ally's second attempt below gets the same code.
        Assert.Equal("msg_clan_help_1", await game.CallForCode("GroupAction.helpOne", helpFields));
        Assert.Equal(1000, (await ally.CallOk("GroupAction.helpOne", helpFields)).Int("group_gold"));
        Assert.Equal("msg_clan_help_1", (await ally.Call("GroupAction.helpOne", helpFields)).Text("msg"));
        var request = requestReply.At("help_list.1_1")![0];
        // One help shortens the work by its share, but by at least 60 seconds. With a share of 45
        // the end moves forward by 60, with a share of 200 by 200.
        Assert.Equal(
            request.Int("end_time") - Math.Max(60, request.Int("share")), await game
                .GetNumber("maincity.queue.1.time"));

        // Helps with all the other open requests. The tally must be the single help from before
        // plus the number reported here, and the badge must show nothing left to do.
        var helpAllReply = await ally.CallOk("GroupAction.helpAll");
        Assert.Equal((1 + helpAllReply.Int("help_num"), 0),
            ((int)game.InTransaction(tx => tx.GetPlayer(2).GetTally(Deed.Help)), helpAllReply.Int("tipNum.help")));
        // On the next day the total of coins is kept, while the count for the current day starts
        // again at 0.
        game.Advance(Day);
        var alliance = (await ally.CallOk("GroupAction.myGroup"))["group"];
        Assert.Equal((helpAllReply.Int("group_gold"), 0), (alliance.Int("group_gold"), alliance.Int("group_gold_cur")));
    }

    /// <summary>
    /// In one case the work runs out, in the other its lord quits the alliance. Both must take the
    /// request away from the ally's badge.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Allies_are_notified_if_the_work_ends_or_its_lord_leaves_before_they_have_helped(bool hasLeft)
    {
        await using var game = await TestGame.Start(PlayerWithBuildings);
        using var ally = await game.AddPlayer(PlayerWithRank(1));
        await game.CallOk("BuildingAction.buildingUpgrade", ("build_idu", 2), ("queue", 1));
        await game.CallOk("GroupAction.askGroupHelp", ("type", 1), ("build_idu", 2));
        game.InTransaction(tx =>
        {
            tx.GetPlayer(1).Alliance!.Data.Remove("asked");
            // Lets the upgrade end in five seconds, exactly the time that is advanced below.
            tx.GetPlayer(1).Data.Set("maincity.queue.1.time", tx.Now + 5);
        });
        using var socket = await ally.OpenSocket();
        // Signs the ally in on the socket with his ticket. The messages that follow the sign-in
        // are skipped, so that ReadBadge sees only what the end of the work or the departure
        // causes.
        await TestClient.Request(socket, 1010, $$"""{"uidk":"2_1","ticket":"{{ally.Ticket}}"}""");
        await TestClient.SkipMessages(socket);

        if (hasLeft)
            await game.CallOk("GroupAction.doQuit");
        else
            game.Advance(5);

        Assert.Equal(0, await ReadBadge(socket, Alliance.HelpBadge));
    }

    [Fact]
    public async Task A_new_deputy_sees_the_waiting_applications_until_he_is_demoted()
    {
        await using var game = await TestGame.Start(PlayerWithRank(9));
        using var member = await game.AddPlayer(PlayerWithRank(1));
        using var applicant = await game.AddPlayer(RichPlayer);
        // Makes the join below wait for approval, which gives the single application that the
        // badge counts.
        await game.CallOk("GroupAction.setWait", ("wait", 1));
        await applicant.CallOk("GroupAction.join", ("gid", 1));
        using var socket = await member.OpenSocket();
        await TestClient.Request(socket, 1010, $$"""{"uidk":"2_1","ticket":"{{member.Ticket}}"}""");
        await TestClient.SkipMessages(socket);

        // Both changes are made on the same connection, one after the other. Promotion to 8 must
        // send the count 1, and demotion to 7 must send 0 to clear the badge.
        foreach (var (rank, count) in ((int, int)[])[(8, 1), (7, 0)])
        {
            await game.CallOk("GroupAction.setGrade", ("fid", "2_1"), ("grade", rank));
            Assert.Equal(count, await ReadBadge(socket, Alliance.JoinBadge));
        }
    }

    [Fact]
    public async Task A_title_gives_a_buff_and_a_reserved_seat_restores_the_rank()
    {
        await using var game = await TestGame.Start(PlayerWithRank(9));
        using var deputy = await game.AddPlayer(PlayerWithRank(8));
        await game.CallOk("GroupAction.setGroupTitle", ("fuidk", "2_1"), ("title_id", 1));
        Assert.Equal(0.03, GetAttackBuff());
        // The title must show both in the profile that others see and in the lord's own.
        var (publicProfile, ownProfile) =
            ((await game.CallOk("UserAction.view", ("fidk", "2_1")))["lord_data"], await deputy
                .CallOk("LordAction.lordView"));
        Assert.Equal((8, 1, 1),
            (publicProfile.Int("status"), publicProfile.Int("unionTitle"), ownProfile.Int("unionTitle")));

        // Quits but reserves the seat. The member list keeps the entry with rank 8, while the buff
        // of the title ends at once.
        await deputy.CallOk("GroupAction.doQuit", ("remain_position", 1));
        var seat = (await game.CallOk("GroupAction.member"))["member"]!.AsArray()
            .Single(entry => entry.Text("uid") == "2_1");
        Assert.Equal((1, 8, 0), (seat.Int("remain_position"), seat.Int("status"), GetAttackBuff()));
        // Joining again restores rank 8 instead of starting at 1. A new title is refused at this
        // point, with a code of its own.
        Assert.Equal(8, (await deputy.CallOk("GroupAction.join", ("gid", 1))).Int("status"));
        Assert.Equal(
            "nominate_tips2", await game.CallForCode("GroupAction.setGroupTitle", ("fuidk", "2_1"), ("title_id", 1)));

        double GetAttackBuff() => game.InTransaction(tx => tx.GetPlayer(2).Buff("10_atk_a"));
    }

    [Fact]
    public async Task Only_the_leader_can_remove_a_reserved_seat()
    {
        await using var game = await TestGame.Start(PlayerWithRank(9));
        // Must be added before the deputy, because the requests below mean this lord by 2_1.
        using var formerMember = await game.AddPlayer(PlayerWithRank(8));
        using var deputy = await game.AddPlayer(PlayerWithRank(8));
        await game.CallOk("GroupAction.setGroupTitle", ("fuidk", "2_1"), ("title_id", 1));
        await formerMember.CallOk("GroupAction.doQuit", ("remain_position", 1));

        // Rank 8 equals the rank of the reserved seat and is not enough. Only after the leader's
        // request does the former member return at rank 1.
        Assert.Equal("msg_code_208", (await deputy.Call("GroupAction.delRemainPosition", ("fid", "2_1"))).Text("msg"));
        await game.CallOk("GroupAction.delRemainPosition", ("fid", "2_1"));

        Assert.Equal(1, (await formerMember.CallOk("GroupAction.join", ("gid", 1))).Int("status"));
    }

    [Fact]
    public async Task A_member_can_pay_to_replace_a_leader_who_has_been_away_for_long()
    {
        await using var game = await TestGame.Start(PlayerWithRank(1));
        // Rewrites the leader's record as last seen eight days ago. The reply of myGroup then
        // announces with leader_manager that he can be replaced.
        game.InTransaction(tx =>
            tx.Lords.Write(tx.Lords.Find(Alliance.Find(tx, 1)!.LeaderId)! with { Seen = tx.Now - 8 * Day }));
        Assert.Equal(1, (await game.CallOk("GroupAction.myGroup")).Int("leader_manager"));

        await game.CallOk("GroupAction.leaderManager");

        // The price comes from the rule table, so the test holds when the table is rebalanced, as
        // long as 5000 diamonds cover it.
        Assert.Equal(
            5000 - TestGame.Table("kelda_rule").Long("replace_cost"), await game.GetNumber("user_info.score.D"));
        Assert.Equal(9, (await game.CallOk("GroupAction.myGroup")).Int("status"));
    }

    /// <summary>
    /// A client that helps sends back fields of the help request, so each kind of request must contain them.
    /// </summary>
    [Fact]
    public async Task NPC_allies_ask_for_every_kind_of_help()
    {
        await using var game = await TestGame.Start(PlayerWithRank(1));
        var helpTypes = new HashSet<int>();
        // Chance decides which kind an NPC asks for, so the loop goes on until all four have been
        // seen. The limit of 200 rounds turns a kind that never comes into a failure instead of an
        // endless loop.
        for (var tries = 0; helpTypes.Count < 4 && tries < 200; tries++)
        {
            game.InTransaction(tx => Alliance.Find(tx, 1)!.TryAddNpcRequest());
            foreach (var (memberId, list) in (await game.CallOk("GroupAction.checkGroupHelp"))["help_list"].Members())
                foreach (var help in list!.AsArray())
                {
                    helpTypes.Add(help.Int("type"));
                    // Sends back what the list contained, as a client does. CallOk fails if a kind
                    // of request lacks a field that helping needs.
                    await game.CallOk("GroupAction.helpOne", ("fid", memberId), ("type", help.Int("type")),
                        ("build_idu", help.Text("idu")), ("soldier_id", help.Text("soldier_id")));
                }
            // Lets an hour pass between rounds.
            game.Advance(3600);
        }
        Assert.Equal([1, 2, 3, 4], helpTypes.Order());
    }

    /// <summary>
    /// At 200 energy the NPC leader acts by himself, and at 199 he does so only for the recommended
    /// skill. A player of rank 8 may activate it himself, so nothing happens then.
    /// </summary>
    [Theory]
    [InlineData(7, 200, false, "U_HASTE")]
    [InlineData(7, 199, true, "U_HASTE")]
    [InlineData(8, 200, false, "")]
    public async Task An_NPC_leader_activates_a_charged_skill_unless_the_player_may_do_so(
        int rank, int energy, bool isRecommended, string activeSkill)
    {
        await using var game = await TestGame.Start(PlayerWithRank(rank));
        using var socket = await game.Client.Connect();
        game.InTransaction(tx =>
        {
            var techState = Alliance.Find(tx, 1)!.TechState;
            // Gives the alliance the skill at level 1 with the energy of the case, instead of
            // earning it by donations.
            techState.Set("tech_list.U_HASTE", new JsonObject { ["lv"] = 1, ["energy"] = energy });
            if (isRecommended)
                (techState["re_tech_id"], techState["re_tech_type"]) = ("U_HASTE", 2);
        });
        // Two hours in 24 steps of five minutes, which gives the NPC leader many occasions to act.
        for (var minute = 0; minute < 120; minute += 5)
            game.Advance(300);
        Assert.Equal(activeSkill, (await game.CallOk("GroupAction.techView")).Text("skill_id"));
    }

    [Fact]
    public async Task Each_herald_horn_brings_all_its_lords_even_while_others_are_still_coming()
    {
        await using var game = await TestGame.Start(RichPlayer);
        await CreateAlliance(game.Client, "Oak");
        // All three horns are blown before any lord has arrived, so their groups overlap on the
        // way.
        for (var horn = 0; horn < 3; horn++)
            await game.CallOk("GroupAction.sendRecruitTip");
        game.Advance(3600);
        // The founder, three lords for the founding, and five for each horn.
        Assert.Equal(19, (await game.CallOk("GroupAction.myGroup"))["group"].Int("member"));
    }

    [Fact]
    public async Task The_number_of_unanswered_applications_is_limited()
    {
        await using var game = await TestGame.Start(startingState: "late");
        using var socket = await game.Client.Connect();
        // A whole day in 288 steps of five minutes. The applications must have come in, but must
        // not have piled up beyond 15.
        for (var minute = 0; minute < 24 * 60; minute += 5)
            game.Advance(300);
        Assert.InRange((await game.CallOk("GroupAction.viewJoinList"))["group_user"]!.AsArray().Count, 5, 15);
    }

    [Fact]
    public async Task NPC_members_vote_out_an_absent_leader()
    {
        await using var game = await TestGame.Start(PlayerWithRank(7));
        // Marks the leader as seen just now, because both ways of replacing him must be refused
        // while he is present.
        game.InTransaction(tx =>
            tx.Lords.Write(tx.Lords.Find(Alliance.Find(tx, 1)!.LeaderId)! with { Seen = tx.Now }));
        Assert.Equal("union_leader_present", await game.CallForCode("ImpeachAction.publish"));
        Assert.Equal("union_leader_present", await game.CallForCode("GroupAction.leaderManager"));
        // Four days of absence are enough for a vote.
        game.InTransaction(tx =>
            tx.Lords.Write(tx.Lords.Find(Alliance.Find(tx, 1)!.LeaderId)! with { Seen = tx.Now - 4 * Day }));

        await game.CallOk("ImpeachAction.publish");
        // The lord who has published the vote cannot cast another one afterwards.
        Assert.Equal("union_vote_over", await game.CallForCode("ImpeachAction.vote", ("type", 1)));
        game.Advance(Day);

        // The NPC members have decided within a day. The player who published is leader despite
        // his rank of 7, no vote is open any more, and the log counts votes against the old
        // leader.
        var view = await game.CallOk("ImpeachAction.view");
        Assert.Equal(("1_1", ""), (view.Text("leaderUIDK"), view.Text("publishName")));
        Assert.True(view["log"]![0].Int("disagreeNum") > 0);
    }

    [Fact]
    public async Task A_vote_against_a_leader_ends_when_he_is_replaced()
    {
        await using var game = await TestGame.Start(PlayerWithRank(7));
        game.InTransaction(tx =>
            tx.Lords.Write(tx.Lords.Find(Alliance.Find(tx, 1)!.LeaderId)! with { Seen = tx.Now - 4 * Day }));
        await game.CallOk("ImpeachAction.publish");
        // Makes another member leader while the vote is open. Excluding id 1 ensures that it is
        // not the player who published.
        game.InTransaction(tx =>
            Alliance.Find(tx, 1)!.SetRank(tx.Lords.Where("alliance = 1 AND id > 1")[^1].Id, AllianceRank.Leader));
        // The vote must have been closed, not turned against the new leader.
        Assert.Equal("union_vote_over", await game.CallForCode("ImpeachAction.vote", ("type", 1)));
        Assert.Equal("", (await game.CallOk("ImpeachAction.view")).Text("publishName"));
    }

    [Fact]
    public async Task A_merger_needs_both_leaders_and_is_refunded_if_refused()
    {
        await using var game = await TestGame.Start(RichPlayer);
        using var ben = await game.AddPlayer(RichPlayer);
        var (oakId, elmId) = (await CreateAlliance(game.Client, "Oak"), await CreateAlliance(ben, "Elm"));
        game.Advance(300);
        // Asks for lord 1 to lead the merged alliance and for Elm's name to remain, which are two
        // separate choices.
        var application = TestGame.Fields($"gid={elmId}&leader_uidk=1_1&new_gid={elmId}");
        Assert.Equal("union_merge_closed", await game.CallForCode("GroupAction.applyMerge", application));
        await ben.CallOk("GroupAction.setMerge", ("open", 1));

        await game.CallOk("GroupAction.applyMerge", application);
        // The applicant cannot approve his own proposal.
        Assert.Equal("msg_cancel_03", await game.CallForCode("GroupAction.agreeMerger", ("gid", elmId)));
        // Marks the letter as read, so that the check for an unread one after the refusal means
        // something.
        await game.CallOk("MailAction.readMail", ("mail", (await GetLetter()).Text("mailId")));
        await ben.CallOk("GroupAction.refuseMerge", ("gid", oakId));
        var letter = await GetLetter();
        Assert.Equal((0, "mail_title_combine_05"), (letter.Int("is_read"), letter.Text("preview2.key")));
        // Founding cost 200, so 4800 are left. The price of the merger is back, and it is also
        // taken out of the tally of spent diamonds.
        Assert.Equal((4800, 200), (await game.GetNumber("user_info.score.D"), CountSpentDiamonds()));
        // Gives both alliances the building UB1, and Oak also UB9 and a wonder, to see what
        // becomes of property that clashes and property that does not.
        game.InTransaction(tx =>
        {
            foreach (var (id, building) in ((string, string)[])[(elmId, "UB1"), (oakId, "UB1"), (oakId, "UB9")])
                Site.Create(Alliance.Find(tx, long.Parse(id))!, tx.Cells.RandomFreePlace(1, tx.Random), building,
                    isFinished: true);
            Wonder.Find(tx, 1, "201")!.TransferTo(long.Parse(oakId), 1);
        });
        await game.CallOk("GroupAction.applyMerge", application);
        await ben.CallOk("GroupAction.agreeMerger", ("gid", oakId));

        // The merged alliance has two founders and the three NPC members of each old alliance.
        var alliance = (await game.CallOk("GroupAction.myGroup"))["group"];
        Assert.Equal(("Elm", 9, 8), (alliance.Text("g_name"), alliance.Int("status"), alliance.Int("member")));
        Assert.Equal("alliance_dissolved", await game.CallForCode("GroupAction.viewInfo", ("gid", oakId)));
        var (buildings, wonder) = game.InTransaction(tx => (
            Territory.SitesOf(tx.GetPlayer(1).Alliance!).Select(site => site.BuildId).Order(),
            Wonder.Find(tx, 1, "201")!));
        // Two buildings called UB1 cannot remain, so one of them becomes UB2. None of the three is
        // lost.
        Assert.Equal(["UB1", "UB2", "UB9"], buildings);
        // The wonder passes to the remaining alliance and stays with lord 1. The spent 700 are 200
        // for the founding and 500 for the merger, which is charged this time.
        Assert.Equal((long.Parse(elmId), 1, 700), (wonder.HolderId, wonder.LeaderId, CountSpentDiamonds()));
        // Exactly one letter may carry these two names, although the merger was proposed twice and
        // refused once.
        Assert.Single(game.InTransaction(tx => tx.Sql.Column<string>("SELECT body ->> 'words' FROM letters WHERE player = 1")),
            """["Oak","Elm"]""");

        long CountSpentDiamonds() => game.InTransaction(static tx => tx.GetPlayer(1).GetTally(Deed.Spend, "D"));

        async Task<JsonNode> GetLetter() => (await game.CallOk("MailAction.getMailInfo", ("type", 1)))["mail_list"]![0]!;
    }

    /// <summary>
    /// The price is kept if the merger takes place and returned in full if the other alliance is
    /// dissolved.
    /// </summary>
    [Theory]
    [InlineData("agreeMerger", 500)]
    [InlineData("doDismiss", 0)]
    public async Task A_merger_is_refunded_if_the_other_alliance_is_dissolved_instead(string action, int price)
    {
        await using var game = await TestGame.Start(RichPlayer);
        using var ben = await game.AddPlayer(RichPlayer);
        var (oakId, elmId) = (await CreateAlliance(game.Client, "Oak"), await CreateAlliance(ben, "Elm"));
        await ben.CallOk("GroupAction.setMerge", ("open", 1));
        // Taken after the founding, so that only the merger itself can change the balance.
        var diamondsBefore = await game.GetNumber("user_info.score.D");
        await game.CallOk("GroupAction.applyMerge", TestGame.Fields($"gid={elmId}&leader_uidk=1_1&new_gid={oakId}"));
        await ben.CallOk("GroupAction." + action, ("gid", oakId));
        Assert.Equal(diamondsBefore - price, await game.GetNumber("user_info.score.D"));
        // In both cases no open proposal may remain, as it would point to an alliance that is
        // gone.
        Assert.Null(game.InTransaction(tx => tx.GetPlayer(1).Alliance!.Proposal));
    }

    [Fact]
    public async Task A_merger_keeps_the_garrison_of_a_contested_wonder()
    {
        await using var game = await TestGame.Start(startingState: "late", runningEvent: "WONDER_TEMPLE");
        // Brings the lord next to the wonder, gives it to his alliance and sends ten soldiers to
        // hold it. The two minutes that follow are enough for them to arrive.
        game.InTransaction(tx =>
        {
            var (lord, wonder) = (tx.GetPlayer(1), Wonder.Find(tx, 1, "401")!);
            lord.MoveTo(tx.Cells.NearestFreePlace(wonder.Place)!.Value);
            wonder.TransferTo(lord.AllianceId, lord.Id);
            tx.Marches.Send(lord, MarchType.Reinforce, wonder.Place, new Army([(lord.SoldiersAtHome[0].Id, 10)], []));
        });
        game.Advance(120);
        game.InTransaction(tx =>
        {
            var (ownAlliance, otherAlliance) = (tx.GetPlayer(1).Alliance!, Alliance.Find(tx, 20)!);
            // The lord's own alliance joins alliance 20 in a single transaction, without requests
            // or payment.
            ownAlliance.Propose(otherAlliance, keepsLeader: true, keepsName: false);
            ownAlliance.MergeWith(otherAlliance);
        });
        // The soldiers must still stand there under the new alliance. Once their owner is removed
        // from it, they must leave.
        Assert.Equal([1], game.InTransaction(tx => Wonder.Find(tx, 1, "401")!.Garrison.Select(march => march.OwnerId)));
        game.InTransaction(tx => tx.GetPlayer(1).Alliance!.Remove(tx.GetPlayer(1)));
        Assert.Empty(game.InTransaction(tx => Wonder.Find(tx, 1, "401")!.Garrison));
    }

    [Fact]
    public async Task A_warehouse_starts_to_fill_when_the_alliance_is_founded()
    {
        await using var game = await TestGame.Start(RichPlayer);
        await CreateAlliance(game.Client, "Oak");
        game.Advance(3600);

        game.InTransaction(tx =>
        {
            var row = tx.Tables["union_warehouse"]["U_WOOD"];
            // The speed is per hour, and exactly one hour has passed. A warehouse that starts with
            // 100 and gains 50 an hour would hold 150.
            Assert.Equal(row.Long("first") + row.Long("speed"), tx.GetPlayer(1).Alliance!.GetStock("U_WOOD"));
        });
    }

    [Theory]
    [InlineData("zh", true)]
    [InlineData("en", false)]
    public async Task The_notices_of_NPC_alliances_can_be_translated_into_Chinese(string language, bool isTranslated)
    {
        await using var game = await TestGame.Start();
        // Takes the public notice of an alliance that already existed, found through the first
        // lord who belongs to one.
        var notice = game.InTransaction(tx =>
            Alliance.Find(tx, tx.Lords.Where("alliance <> 0 LIMIT 1")[0].AllianceId)!.Settings.Text("outer_message"));
        var reply = await game.CallOk("ClientAction2.translateG", ("content", notice), ("tolang", language));
        // The Chinese text may contain only characters from U+3000 on, so a remaining Latin
        // letter, digit or space fails. For English, only printable ASCII is allowed.
        Assert.Matches(isTranslated ? @"^[\u3000-\uFFFF]+$" : "^[ -~]+$", reply.Text("content"));
    }

    /// <summary>
    /// A lord of alliance 1 with the given rank and the means of RichPlayer. The clone is needed
    /// because a JSON node can have only one parent.
    /// </summary>
    private static string PlayerWithRank(int rank) => new JsonObject
    {
        ["group"] = new JsonObject { ["gid"] = "1", ["status"] = rank },
        ["user_info"] = JsonNode.Parse(RichPlayer)!["user_info"]!.DeepClone(),
    }.ToJsonString();

    /// <summary>Waits for the next message about one of the alliance's badges, and returns its count.</summary>
    private static async Task<int> ReadBadge(ClientWebSocket socket, int kind) =>
        JsonNode.Parse((await TestClient.ReadNext(socket)).Text)!["redTip"]?[0] is { } badge && badge.Int("k") == kind
            ? badge.Int("v") : await ReadBadge(socket, kind);

    /// <summary>
    /// Uses the name as the tag too, so it must fit the limits of both and be free as both. Returns
    /// the id of the new alliance as text, as requests need it; the game state needs it parsed to a
    /// number.
    /// </summary>
    private static async Task<string> CreateAlliance(TestClient founder, string name) =>
        (await founder
            .CallOk("GroupAction.create", ("name", name), ("shortName", name), ("img", "BAN2"), ("lang", "en")))
            .Text("group.gid");
}
