/*
 * Covers travel between a kingdom and the ancient realm, what a player does there, and a king's
 * notices, titles and prisoners. The long test goes through the realm in one session, so its later
 * amounts build on the earlier ones and its steps can't be swapped freely. Other tests change the
 * server's state in a transaction, or dispatch a message in the client, and then check how the
 * client reacts. After a move, they wait for both the state and the map before they go on.
 */
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// Tests the ancient realm and the powers of a king. The test's player is advanced, and is already a king.
/// </summary>
public sealed class RealmFlowTests() : PlayerTest("{}", "late", "ANCIENT")
{
    private const string ExplanationScreen = "AncientExplainUI", DonationScreen = "AncientKingdomRebuild";

    protected override bool HasNpcActivity => false;

    private WorldController World => Player.GetWorldController();

    [Fact]
    public void A_free_cell_that_a_link_leads_to_says_how_to_enter_the_realm()
    {
        EnterCity();
        // Picks a random free cell of the realm's kingdom on the server, so the test doesn't
        // depend on a fixed place.
        var (realm, x, y) = InTransaction(static tx =>
            tx.Cells.RandomFreePlace(AncientRealm.GetKingdom(tx.Tables), tx.Random));
        // The player himself hasn't entered the realm; the map is merely shown there. That's why
        // the cell has to explain how to get in.
        UIWorldMap.ShowAndMove(x, y, true, realm, null, null, true);
        WaitFor(() => GlobalManager.IS_ANCIENT && IsOpen(UIWorldMap.Screen) && !IsOpen("CloudLoadingUI"));
        UIMapBlockInfo.Show(realm, x, y);
        Assert.Equal(Localization.Get("unable_immigrate_ancient2"), Screen("MapBlockInfoUI").xLabel("state_des").Text);
    }

    [Fact]
    public void A_player_enters_the_realm_donates_buys_and_leaves()
    {
        EnterCity();
        // Taken at home, to be compared with the wood after the donations and the position after
        // each return.
        var (homeX, wood) = (Store.GetInt("x"), GetOwnedCount("W"));
        // The growth plan's hint is expected at home and has to be gone in the realm, so it is
        // checked on both sides of the move.
        Assert.True(Player.GetGuideController().IsNeedHandle("gather.growthPlan"));
        UIFunctionButton.OpenWindow("ANCIENT2", null);
        Click(Screen(ExplanationScreen), "btn_goto");
        Click(Screen("AncientEnterUI"), "btn_goto");
        WaitFor(() => World.GetCurAncientActivityState() == CAAS.IN_ANCIENT && GlobalManager.IS_ANCIENT);
        Assert.False(Player.GetGuideController().IsNeedHandle("gather.growthPlan"));
        WaitForMap();
        // The alliance has forts only at home.
        WaitFor(() => !HasFort());
        CheckCompatriotName();
        UIChat.Show("");
        Screen("ChatUI").xWidget<TextInput>("words").Text = "Hail";
        Click(Screen("ChatUI"), "SendBtn");
        // Waits for a name first, because an empty string contains no # either and would pass the
        // check below.
        WaitFor(() => GetSpeakerName() != "");
        Assert.DoesNotContain('#', GetSpeakerName());
        Click(Screen("ChatUI"), "Close");
        UIRank.Show("Local", "1");
        WaitFor(() => GetSecondLord() != "");
        Assert.DoesNotContain('#', GetSecondLord());
        Click(Screen("RankUI"), "Close");

        // In the realm, the player is still the king of his own kingdom.
        UIKingdomTitle.Show(Store.GetInt("lord.k"), true, "");
        Assert.NotEqual(
            Localization.Get("kingdom_no_king"), Screen("KingdomTitleUI").xLabel("label_time_des").Text);
        Click(Screen("KingdomTitleUI"), "Close");
        // Both lords are in the same kingdom now and differ only in the one they came from. The
        // king may confer titles on, and invite, the lord from his own kingdom 1, but not the one
        // from kingdom 2.
        foreach (var kingdom in (int[])[1, 2])
        {
            UIWorldPlayerInteract.Show(JsonTree.Create("lord_data", JsonTree.Create(
                "uidk", "2_1", "k", Store.GetInt("lord.k"), "ancient_pre_pos_k", kingdom)));
            Assert.Equal(kingdom == 1, Screen("WorldPlayerInteractUI").xSubObject("ConferringBtn").ActiveSelf);
            Assert.Equal(kingdom == 1, Screen("WorldPlayerInteractUI").xButton("InviteJoinUnion").Enabled);
            Click(Screen("WorldPlayerInteractUI"), "Close");
        }

        UIFunctionButton.OpenWindow("ANCIENT2", null);
        Click(Screen(ExplanationScreen), "list/3");
        Click(Screen(DonationScreen), "ContainerList/W");
        // Donates three times, with 9, 8 and 7 donations remaining afterwards. Waiting for the
        // exact number keeps two clicks from falling into one donation.
        for (var remainingDonations = 9; remainingDonations > 6; remainingDonations--)
        {
            Click(Screen(DonationScreen), "btn_build");
            WaitFor(() => World.DonateView.GetInt("donateNum") == remainingDonations);
            Host.Run(4);
        }
        // The three donations cost 150,000 wood in all. The coins are compared as a total, not as
        // a difference, and the amounts below continue from these 150.
        Assert.Equal((wood - 150_000, 150), (GetOwnedCount("W"), GetOwnedCount("ACOIN")));
        Click(Screen(DonationScreen), "Close");

        WaitFor(() => World.CanClaimHonorTask("121"));
        Host.Run(0.1f);
        Assert.True(Player.GetGuideController().GetAncientRedOpenState(GuideController.A_RongYuZhiZhan));
        Click(Screen(ExplanationScreen), "list/2");
        Click(Screen("AncientTaskUI").xWidget<XList>("List")[1].Object);
        Click(Screen("AncientTaskUI").xWidget<XList>("list")[0].Object.Need("TakeBtn"));
        // The reward adds 60 coins to the 150. The claimed task also has to move to the end of its
        // list.
        WaitFor(() => GetOwnedCount("ACOIN") == 210 && World.GetAncientTaskIdListBySort(1, 2)[^1] == "121");
        Host.Run(4);
        Click(Screen("AncientTaskUI"), "Close");

        Click(Screen(ExplanationScreen), "list/5");
        Click(Screen("AncientStoreUI").xWidget<XList>("list")[3].Object.Need("buy_btn"));
        // The purchase costs 100 coins, which leaves 110 of 210.
        WaitFor(() => GetOwnedCount("ACOIN") == 110);
        Host.Run(4);
        Click(Screen("AncientStoreUI"), "Close");

        var ghostCount = GetOwnedCount("GHOST");
        // Books a hunt directly on the server instead of playing one. The client must receive the
        // 3 GHOST for it without asking.
        InTransaction(static tx => tx.GetPlayer(1).CountDeed(Deed.Hunt, 1, "2"));
        WaitFor(() => GetOwnedCount("GHOST") == ghostCount + 3);

        // Remembered because each side keeps its own position: the trip home must restore homeX,
        // and the trip back this one.
        var realmX = Store.GetInt("x");
        MoveToKingdom(World.GetSourceKidInAncient());
        WaitFor(() => World.GetCurAncientActivityState() == CAAS.IN_KINGDOM && !GlobalManager.IS_ANCIENT
            && Store.GetInt("x") == homeX);
        MoveToKingdom(World.GetAncientKingdomId());
        WaitFor(() => World.GetCurAncientActivityState() == CAAS.IN_ANCIENT && GlobalManager.IS_ANCIENT
            && Store.GetInt("x") == realmX);
        WaitForMap();

        UIFunctionButton.OpenWindow("ANCIENT2", null);
        Click(Screen(ExplanationScreen), "btn_return");
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        // Leaving for good gives NO_JOIN, whereas the visit home above gave IN_KINGDOM.
        WaitFor(() => World.GetCurAncientActivityState() == CAAS.NO_JOIN && !GlobalManager.IS_ANCIENT);
        WaitForMap();
        Assert.Equal((1, homeX), (Store.GetInt("lord.k"), Store.GetInt("x")));
        WaitFor(HasFort);

        bool HasFort() => Player.GetUnionController().GetUnionBuildingByType(MAP_TP.GUILD_BASE).Count > 0;

        // Moves the player between the realm and his kingdom, and waits for the socket message about this move. The
        // message mustn't arrive after the next move.
        void MoveToKingdom(int kingdom)
        {
            var hasMoved = false;
            // The handler is registered before the move is requested, so the message can't come
            // too early to be noticed.
            Player.Need<ZubMsgDispatch>().RegisterHandlerOnce(ZubMsgNo.ACK_MOVE_CITY_POS, World, _ => hasMoved = true);
            World.SwitchKingdomAndAncientPos(kingdom, null);
            WaitFor(() => hasMoved);
        }

        // Takes the first visible label that contains Lord1, or an empty string as long as there
        // is none, so that it can be polled.
        string GetSpeakerName() => Screen("ChatUI").Object.GetComponentsInChildren<Label>(includeInactive: false)
            .FirstOrDefault(static label => label.Text.Contains("Lord1", StringComparison.Ordinal))?.Text ?? "";

        string GetSecondLord() => Screen("RankUI").xSubObject("place2").Need("who").Need<Label>().Text;

        // Shows a lord of the player's own kingdom on the realm's map. His name must not contain a kingdom number, not
        // even shortly before a war between kingdoms.
        void CheckCompatriotName()
        {
            var warController = Player.GetCrossWarController();
            // Loads the war's data first, so that the name is checked in a client that knows the
            // player's previous kingdom.
            warController.RequestCrossWarInfo(null);
            WaitFor(() => warController.GetPreKid() == 1);
            var (_, x, y) = InTransaction(static tx =>
            {
                var player = tx.GetPlayer(1);
                // Excludes alliance 0 and the player's own alliance, so the lord is a compatriot
                // but not an ally. At least one such lord must exist.
                var compatriot = tx.GetPlayer(
                    tx.Lords.Where("kingdom = 1 AND alliance NOT IN (0, @0) LIMIT 1", player.AllianceId)[0].Id);
                AncientRealm.Enter(compatriot, player.Place.Kingdom);
                // Puts him on the nearest free cell, so that his castle is close to the player's
                // on the map.
                compatriot.MoveTo(tx.Cells.NearestFreePlace(player.Place)!.Value);
                return compatriot.Place;
            });
            var map = ((UIWorldMap)Screen(UIWorldMap.Screen)).Scroller;
            WaitFor(() => map.ItemAt(x, y) is XMapCastle);
            var name = map.ItemAt(x, y)!.Object.NeedInChildren<XPlayerName>().Object.Need("name").Need<Label>();
            Assert.DoesNotContain('#', name.Text);
        }

        void WaitForMap()
        {
            WaitFor(() => IsOpen(UIWorldMap.Screen) && !IsOpen("CloudLoadingUI"));
            // The cell's data may still be missing after the map has opened; the comparison is
            // then false and the wait goes on. The screen alone would not show that the player's
            // city has been loaded.
            WaitFor(() =>
                World.GetMapGridData(Store.GetInt("lord.k"), Store.GetInt("x"), Store.GetInt("y"))
                    ?.CellType() == MAP_TP.CITY);
            Host.Run(2);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_comes_home_if_the_realm_closes_while_he_pauses_a_fight_or_takes_photos(bool isFighting)
    {
        EnterCity();
        // Moves the player on the server alone, so the client has to follow and open the realm's
        // map.
        InTransaction(static tx => AncientRealm.Enter(tx.GetPlayer(1), AncientRealm.GetKingdom(tx.Tables)));
        WaitFor(static () => IsOpen(UIWorldMap.Screen) && !IsOpen("CloudLoadingUI"));
        if (isFighting)
            Player.GetSkillController().OnStartCombat(["H1", "H2"], ["H1", "H2"]);
        else
            Game.GotoState("AR");
        // Waits for the screen of the chosen activity, so that the realm closes while the player
        // is busy there and not on the map.
        Screen(isFighting ? "SkillPreviewCombatUI" : "ARCaptureUI");
        WaitFor(static () => !IsOpen("CloudLoadingUI"));
        if (isFighting)
            Click(Screen("SkillPreviewCombatUI"), "PauseBtn");

        // Sends the player home on the server. The client has to take note at once, although the
        // fight or the camera is still open.
        InTransaction(static tx => new StayAbroad(tx.GetPlayer(1)).ForceToMove());
        WaitFor(static () => !GlobalManager.SELF_IN_ANCIENT);
        Host.Run(2);
        if (isFighting)
            Click(Screen("BattlePauseUI"), "ExitBtn");
        else
            UIMgr.instance.OnEscape();
        // Leaving the activity must end in the city, not on the map of the realm from which it was
        // started.
        WaitFor(static () => IsOpen("UIMainUI") && !IsOpen("CloudLoadingUI"));
        Assert.True(GlobalManager.is_csm_city);
    }

    [Fact]
    public void A_king_publishes_a_notice_grants_a_title_and_releases_a_prisoner()
    {
        UIKingdomNotice.Show(1);
        var notice = Screen("KingdomNoticeUI");
        Click(notice, "btn");
        Screen("EditMessageUI").xWidget<TextInput>("Message").Text = "Feast tonight";
        Click(Screen("EditMessageUI"), "OK");
        WaitFor(() => notice.xLabel("Message").Text.Contains("Feast tonight", StringComparison.Ordinal));
        Click(notice, "Close");

        UIKingdomTitle.Show(1, false, "");
        var titlesScreen = Screen("KingdomTitleUI");
        Click(titlesScreen, "list/2/btn");
        var membersScreen = Screen("StrongestUnionMemberUI");
        Click(membersScreen, "Member/header");
        Click(membersScreen.xWidget<XList>("Member/List")[0].Object.Need("ManagerBtn"));
        // The title's face appears once the server has granted it, and the list of members has to
        // close by itself.
        WaitFor(() => titlesScreen.xSubObject("list/2/face").ActiveSelf && !IsOpen("StrongestUnionMemberUI"));
        // The same button now takes the title away again, because the place is filled.
        Click(titlesScreen, "list/2/btn");
        WaitFor(() => !titlesScreen.xSubObject("list/2/face").ActiveSelf);
        Click(titlesScreen, "Close");

        UIPrison.Show("26");
        var cells = Screen("PrisonUI").xWidget<XList>("list");
        // The prison has to list two prisoners before one is released; afterwards both the list
        // and the stored number must say 1.
        WaitFor(() => cells.count == 2);
        Click(cells[0].Object.Need("btn"));
        Click(Screen("JailDetailInfoUI"), "ReleaseBtn");
        Answer("prison_release_ask", "word_ok");
        WaitFor(() => cells.count == 1 && Store.GetInt("jail_num") == 1);
    }

    /// <summary>
    /// Most cases sit at a limit: an honor of 50 gives a badge and 49 doesn't, and 10 ghosts are
    /// enough where 9 aren't. The data with several entries checks that none of them gives a badge
    /// by itself.
    /// </summary>
    [Theory]
    [InlineData("""{"eventsView":{"6":{"fn":5,"num":20}}}""", true)]
    [InlineData("""{"eventsView":{"6":{"fn":5,"num":21},"4":{"fn":5,"num":9,"lv":2},"1":{"fn":2,"num":10}}}""", false)]
    [InlineData("""{"honorView":{"person_honor":50,"task_list":{"211":{"num":500}}}}""", true)]
    [InlineData("""{"honorView":{"person_honor":49,"task_list":{"211":{"num":500},"111":{"num":5,"fn":1}}}}""", false)]
    [InlineData("""{"honorView":{"person_honor":999,"end_time":2100000000,"task_list":{"311":{"num":2000}}}}""", false)]
    [InlineData("""{"donateView":{"state":2,"donateNum":1,"stateEndTime":2100000000,"ghost":10}}""", true)]
    [InlineData("""{"donateView":{"state":2,"donateNum":1,"stateEndTime":2100000000,"ghost":9}}""", false)]
    public void The_realms_badge_shows_whether_something_can_be_done(string realmJson, bool hasBadge)
    {
        // Adds what the cases have in common: the realm's kingdom and an end time that lies as far
        // ahead as an int allows.
        var realmData = JsonTree.Parse(realmJson)!;
        (realmData["ancient_kid"], realmData["end_time"]) = (9001, int.MaxValue);

        // Delivers the data as if the server had pushed it. The value is JSON text inside the
        // message, not a nested tree.
        Player.Need<ZubMsgDispatch>().Dispatch(ZubMsgNo.ACK_NOTICE_KV, JsonTree.Create(
            "kv", new List<JsonTree> { JsonTree.Create("k", "ancientView", "v", realmData.ToString()) }));

        // No frame runs in between, so the badge must follow from the dispatched message at once.
        Assert.Equal(hasBadge, Player.GetGuideController().GetAncientRedOpenState(GuideController.A_AncientWar));
    }
}
