using Movra.Engine.Tests.Drawing;
using Movra.Engine.Widgets;
using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Lovers;

/// <summary>
/// Tests the screens of companions and their children by tapping. In the initial data, the companion "MM2" joins after
/// one more meeting, and the high luck makes every search find a companion.
/// </summary>
public sealed class FamilyFlowTests() : PlayerTest(
    """
    {"ladyInfo": {"LuckyNum": 900, "FindNum": 60, "PYList": {"MM2": {"D1": 10}}},
     "bagView": {"item_list": {"TRAIN_DAN": 9, "GOLD_RING": 1}}}
    """, "mid")
{
    private static LoverController Family => LoverController.Instance;

    protected override bool HasNpcActivity => false;

    [Fact]
    public void A_companion_is_found_given_presents_and_guarded_and_her_child_is_raised_knighted_and_married()
    {
        UIFunctionButton.OpenWindow("B33", null);
        while (!Family.IsMarried("MM2"))
        {
            Tap("SearchLoverUI", "onceBtn");
            var story = Screen("SearchLoverPlotUI");
            while (story.IsActive())
                Tap("SearchLoverPlotUI", story.xSubObject("getGirlSp").ActiveInHierarchy ? "okBtn" : null);
        }
        Tap("SearchLoverUI", "HallBtn");
        Tap("LoverUI", "MM2");

        var intimacyBefore = Family.Lover("MM2").GetInt("D2");
        Tap("LoverDetailsUI", "giftBtn");
        Tap("LoverGiftUI", "GOLD_RING/btn");
        ChooseNumber(Screen("UseItemsUI"), 2);
        Tap("UseItemsUI", "use");
        Tap("LoverGiftUI", "Close");
        Assert.Equal(intimacyBefore + 20, Family.Lover("MM2").GetInt("D2"));

        Tap("LoverDetailsUI", "dressBtn");
        Tap("LoverDressUI", "changeBtn");
        Screen("LoverDetailsUI");
        Assert.Equal("models/figure/lover2_2", Family.GetModelName("MM2"));

        var rosesBefore = GetOwnedCount("ROSES");
        Tap("LoverDetailsUI", "gameBtn");
        PlayCupGame();
        Assert.Equal(rosesBefore - 1, GetOwnedCount("ROSES"));
        Assert.True(Family.Lover("MM2").GetInt("D2") > intimacyBefore + 20);
        Tap("LoverGameUI", "Close");

        Tap("LoverDetailsUI", "SetGuard");
        Tap("HeroSelectUI", "btnOK");
        Assert.True(Screen("LoverDetailsUI").xSubObject("guardBtn").ActiveSelf);
        Tap("LoverDetailsUI", "Close");

        Tap("LoverUI", "RandBtn");
        var visitScreen = Screen("LoverCallRoomUI");
        WaitFor(() => visitScreen.xWidget<XModelPreviewer>("girlModel").Alpha == 0);
        WaitFor(() => visitScreen.xSubObject("goOn").ActiveSelf);
        Assert.Equal(1, visitScreen.xWidget<XModelPreviewer>("girlModel").Alpha);
        Assert.True(visitScreen.xSubObject("newChild").ActiveSelf);
        Tap("LoverCallRoomUI", null);

        Tap("LoverUI", "SearchBtn");
        Tap("LoverChildUI", "GiveNameBtn");
        Tap("StrongestUnionChangeNameUI", "SaveBtn");
        while (Screen("LoverChildUI") is var childScreen && !childScreen.xSubObject("KinghtBtn").ActiveSelf)
        {
            var hasLessons = childScreen.xSubObject("OnceBtn").ActiveSelf;
            Tap("LoverChildUI", hasLessons ? "OnceBtn" : "RestoreBtn");
            if (!hasLessons)
                Tap("UseLoverItemUI", "okBtn");
        }
        Tap("LoverChildUI", "KinghtBtn");
        Tap("LoverChildKnightUI", null);

        var powerBefore = Store.GetInt("lord.sword");
        Tap("LoverChildMarriageUI", "ProposeListBtn");
        Tap("LoverChildProposeListUI", "list/0/btn");
        Tap("SelectMarriageItemUI", "itemToggle/1/pick");
        Tap("SelectMarriageItemUI", "okBtn");
        Tap("ChildWeddingUI", null);
        Tap("LoverChildMarriageUI", "tab2");
        Tap("LoverChildMarriageUI", "WeddingBtn");
        Assert.True(Screen("ChildWeddingBlessingUI").xSubObject("selfInfo").ActiveSelf);
        Assert.Empty(Family.GetNeedWeddingChildren());
        Assert.NotEqual("",
            Family.GetKnightChilds(LoverController.MarriedKnights).Single().GetString("CoupleInfo.parentName"));
        Assert.True(Store.GetInt("lord.sword") > powerBefore);
        Assert.DoesNotContain(Logged, line => line.Kind is LogSeverity.Error or LogSeverity.Exception);
    }

    [Fact]
    public void Open_pages_show_that_a_marriage_proposal_was_accepted_and_that_a_wedding_guest_has_come()
    {
        const string Id = "1-77";
        InTransaction(static tx =>
        {
            var player = tx.GetPlayer(1);
            var knight = Child.Newborn(tx, Id, 1, Child.Boy);
            (knight["OffspringName"], knight["OffspringType"], knight["TitleStatus"]) = ("Otto", "Knight_1", 1);
            player.Data.GetOrAdd("ladyInfo.OffspringList")[Id] = knight;
            Marriages.Propose(new Movra.Server.Family(player).FindChild(Id)!, Marriages.Everybody, "D");
        });
        UILoverChildMarriage.Show();
        var page = Screen("LoverChildMarriageUI");
        WaitFor(() => page.xSubObject("proposingSp").ActiveInHierarchy);

        InTransaction(static tx => Scheduler.Run(tx, "AnswerSuit", Id));

        WaitFor(() => page.xSubObject("noChild").ActiveSelf);
        Assert.Single(Family.GetKnightChilds(LoverController.MarriedKnights));

        Family.RequestWeddingView(Id);
        var gift = Screen("ChildWeddingBlessingUI").xSubObject("reward1");
        InTransaction(static tx => Scheduler.Run(tx, "AttendWedding", Id));
        WaitFor(() => gift.Need("point").ActiveSelf);
        Tap("ChildWeddingBlessingUI", "reward1");
        WaitFor(() => Store.GetInt($"ladyInfo.OffspringList.{Id}.w_g_t.1") == 1);
    }

    [Fact]
    public void A_companion_joins_when_the_player_returns_to_the_hall_with_the_VIP_level_that_she_requires()
    {
        UILover.Show();
        Tap("LoverUI", "MM6");
        Tap("LoverLockUI", "findBtn");
        InTransaction(static tx => tx.GetPlayer(1).Data.Set("user_info.vip_lv", 6));
        Tap("VIPUI", "Close");
        WaitFor(() => Family.IsMarried("MM6"));
    }

    [WindowFact]
    public void Chat_cards_of_another_player_lead_to_his_knight_and_the_wedding()
    {
        using var suitor = new SecondClient(SuitorBot.Scenario, Server.Address);
        var knight = JsonTree.Parse(suitor.WaitForLine(SuitorBot.MarriedKnightPrefix, WaitFor))!;
        UIChat.Show("");
        TapCard(ChatController.Propose);
        WaitForMessage("marriage_39");

        // Gives the client a matching knight that the server doesn't know. This is enough to open the dialog.
        (knight["OffspringId"], knight["Status"], knight["Gender"]) = ("own", 0, 3 - knight.GetInt("Gender"));
        Store.SetSubJsonTree("ladyInfo.OffspringList.own", knight);
        TapCard(ChatController.Propose);
        Tap("ChildProposeAcceptUI", "Close");

        var rosesBefore = GetOwnedCount("ROSES");
        TapCard(ChatController.Wedding);
        Tap("ChildWeddingBlessingUI", "BlessingBtn");
        Assert.False(Screen("ChildWeddingBlessingUI").xButton("BlessingBtn").Enabled);
        Assert.Equal(rosesBefore + 1, GetOwnedCount("ROSES"));

        void TapCard(string cardType)
        {
            WaitFor(() => FindCard() >= 0);
            Click(Screen("ChatUI").xWidget<XList>("lines")[FindCard()].Object.Need("theirs").Need("bubble"));

            int FindCard() => Player.GetChatController().GetMessages(ChatController.WorldChannel)
                .FindIndex(line => ChatController.GetAttachment(line).GetString("chatType") == cardType);
        }
    }

    [Fact]
    public void Refused_requests_leave_no_mask_and_post_nothing_in_the_chat()
    {
        UISearchLover.Show();
        var searchScreen = Screen("SearchLoverUI");
        Store.SetInt("user_info.vip_lv", 9, fireEvent: false);
        Store.FirePropertyChangeEvent("ladyInfo.FindNum");
        Tap("SearchLoverUI", "allBtn");
        WaitForMessage("visit_all_locked");
        Assert.False(searchScreen.xSubObject("noClick").ActiveSelf);

        Store.SetInt("bagView.item_list.ROSES", 10);
        UILoverGame.Show("MM1");
        PlayCupGame("startBtn_10");
        Assert.Equal(5, Family.Lover("MM1").GetInt("D2"));

        Family.RequestWholePropose("nobody", "D");
        Screen("LoverGameUI");
        Assert.DoesNotContain(Player.GetChatController().GetMessages(ChatController.WorldChannel),
            line => line.GetString("json") != "");
    }

    [Fact]
    public void Roses_can_be_staked_at_full_closeness_only_if_no_companion_can_become_closer()
    {
        SetCloseness("MM1");
        UILoverGame.Show("MM1");
        Tap("LoverGameUI", "startBtn");
        WaitForMessage("lover_closest");

        SetCloseness("MM2");
        PlayCupGame();
        Assert.Equal(1, Store.GetInt("TaskView.index_arr.DQ_15"));

        void SetCloseness(string id)
        {
            InTransaction(tx =>
            {
                tx.GetPlayer(1).Data.Set("ladyInfo.PYList.MM2.Love", 1);
                tx.GetPlayer(1).Data.Set($"ladyInfo.PYList.{id}.D2", 500);
            });
            Family.RequestCheckNewLady(null);
            WaitFor(() => Family.Lover(id).GetInt("D2") == 500);
        }
    }

    [Fact]
    public void Visits_bring_hearts_and_holding_a_skills_button_spends_them()
    {
        Family.RequestGive("MM1", "GOLD_RING", 1);
        UILover.Show();
        Tap("LoverUI", "AllBtn");
        Tap("LoverCallRoomUI", "skipBtn");
        Assert.Equal(0, Family.GetCurCall());
        var heartsBefore = Family.Lover("MM1").GetInt("D4");

        UILoverSkill.Show("MM1");
        var button = Screen("LoverSkillUI").xWidget<XList>("list")[0].Object.Need("btn");
        var viewportPoint = GlobalManager.uiCamera.WorldToViewport(button.GetPosition());
        PointerEvents.Current.Move(
            new(viewportPoint.X * GlobalManager.uiCamera.PixelWidth,
                viewportPoint.Y * GlobalManager.uiCamera.PixelHeight));
        PointerEvents.Current.Press();
        WaitFor(() => Family.Lover("MM1").GetInt("D4") < heartsBefore);
        PointerEvents.Current.Release();
        Screen("LoverSkillUI");

        Assert.True(Family.GetGirlSkillInfo("MM1", "LS1").GetInt("culture") > 1);
    }

    [Fact]
    public void Swiping_up_continues_the_dance_in_the_next_dress()
    {
        UIFunctionButton.OpenWindow("DANCE", null);
        Tap("LoverDanceUI", "danceBtn");
        var danceScreen = Screen("LoverDanceUI");
        WaitFor(() => danceScreen.xSubObject("goodBtn").ActiveInHierarchy);
        Tap("LoverDanceUI", "goodBtn");
        WaitFor(() => danceScreen.xSubObject("arrow").ActiveSelf);
        PointerEvents.Current.Move(new(320, 300));
        PointerEvents.Current.Press();
        PointerEvents.Current.Move(new(320, 600));
        PointerEvents.Current.Release();
        WaitFor(() => danceScreen.xSubObject("goodBtn").ActiveInHierarchy);
        Assert.Contains("model_MM1_1", danceScreen.xWidget<XModelPreviewer>("girlModel").loadModel.value!.Name);
        Assert.Equal(1, Player.GetTaskController().GetGrowTaskProcessValue(TASK_SUB_TYPE.GIRL_DANCE));
    }

    private void PlayCupGame(string startButton = "startBtn")
    {
        Tap("LoverGameUI", startButton);
        var gameScreen = Screen("LoverGameUI");
        WaitFor(() => gameScreen.xButton("cup_1").Enabled);
        Tap("LoverGameUI", "cup_1");
        WaitFor(() => gameScreen.xSubObject("BtnG").ActiveSelf);
    }

    /// <param name="path">The path of the widget; null taps the screen's "anywhere" area.</param>
    private void Tap(string screen, string? path)
    {
        Screen(screen);
        WaitFor(() => !IsOpen("TaskRewardUI"));
        Click((path ?? "anywhere").Split('/').Aggregate(Screen(screen).Object,
            static (parent, name) => parent.Need(name)));
        Host.Run(0.4f);
    }
}
