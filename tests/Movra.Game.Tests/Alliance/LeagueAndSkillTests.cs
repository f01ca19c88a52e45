/*
 * Takes an officer of alliance 1 through the league event and through the research of technologies
 * and skills. The league tests accept a task in the event's screen, fulfil it and collect the
 * reward, or change the alliance on the server and check what the client then shows. The research
 * tests share ResearchTechnology and DonateUntilFull, which work on an open technology screen and
 * move the clock past the research time.
 */
using Movra.Server;

namespace Movra.Game.Tests.Alliance;

/// <summary>Tests the alliance league, and an alliance's technologies and skills, over several days.</summary>
public sealed class LeagueAndSkillTests() : OfficerTest("""
    {"user_info":{"score":{"D":9000000}},"maincity":{"building_list":{"1":{"build_lv":6}}},"group":{"gid":"1","status":8}}
    """, runningEvent: "LEAGUE")
{
    private const string LeagueScreen = "AllianceActivityMainUI", ResultScreen = "AllianceActivityFinishedUI";
    private const string RewardScreen = "AllianceActivityReceiveRewardUI";
    private const string DonationScreen = "StrongestUnionTechOperationUI", TechScreen = UIStrongestUnionTech.Screen;

    [Fact]
    public void A_league_task_is_accepted_done_and_delivered_and_rewards_follow_on_the_last_day()
    {
        UIAllianceActivityMain.ShowUI();
        // Cancels offered tasks until there is one that asks for donations.
        while (FindOffer(static id => id.StartsWith("donate", StringComparison.Ordinal)) is null)
        {
            // Makes room for another offer, which is expected after task_refresh seconds. At least
            // one acceptable task must be on the screen here.
            Click(FindOffer(static _ => true)!.Object.Need("btn_cancel"));
            Screen(LeagueScreen);
            Advance(ConfigManager.Table("kelda_rule").GetInt("task_refresh"));
        }
        Click(FindOffer(static id => id.StartsWith("donate", StringComparison.Ordinal))!.Object);
        Click(Screen(LeagueScreen), "bottom_btn");
        WaitFor(() => !UIAllianceActivityCell.MyTask.IsEmpty);
        // The task is cloned because MyTask is empty after the delivery, while targetNum and
        // taskId are still needed.
        var (task, oldScore) = (UIAllianceActivityCell.MyTask.Clone(), Store.GetInt("groupActivity.groupScore"));
        var availableTechs = new Queue<string>(["U_HUNT", "U_BLADES", "U_SHIELDS", "U_FLAGS", "U_THRIFT", "U_ROADS"]);
        // Counts only accepted donations. After a refusal the loop goes on with the next
        // technology: if the target is 10 and the first one takes 6, the second gets the other 4.
        // Peek throws once all six are used up.
        for (var donations = 0; donations < task.GetInt("targetNum");)
        {
            if (Request("GroupAction.doDonate", "tech_id", availableTechs.Peek(), "type", 2).error == "ok")
                donations++;
            else
                availableTechs.Dequeue();
        }
        // The donations bypassed the screen, so its button has to change to delivery through what
        // the server tells the client.
        WaitFor(() => Screen(LeagueScreen).xLabel("bottom_btn").Text == Localization.Get("word_delivery"));
        // Loses the first reply, so that the push about the alliance's new score arrives before the second one.
        Faults.AddHttpFault("GroupActivityAction.completeTask", new Fault.LostReply());
        Click(Screen(LeagueScreen), "bottom_btn");
        var taskPoints = ConfigManager.Row("union_task", task.GetString("taskId")).GetInt("integral");
        WaitForMessage($"{Localization.Get("activity_clan_score_increase")}{taskPoints}");
        WaitFor(() => UIAllianceActivityCell.MyTask.IsEmpty);
        // Exact equality catches points that are counted twice, by the push and by the repeated
        // reply: 100 and a task of 30 must give 130, not 160.
        Assert.Equal(oldScore + taskPoints, Store.GetInt("groupActivity.groupScore"));
        Click(Screen(LeagueScreen), "btn_rank");
        // The player's own score holds just this task's points, without the alliance's earlier
        // score.
        Assert.Equal(Localization.Get("word_integral") + taskPoints,
            Screen("AllianceActivityContributionUI").xLabel("my_score").Text);
        Click(Screen("AllianceActivityContributionUI"), "Close");

        // One second past the countdown, the event is over and the result screen is expected to
        // follow by itself.
        Advance(Player.GetActivityController().GetActTimeCountDown() + 1);
        Click(Screen(ResultScreen), "bottom_btn");
        var owned = GetOwnedCount("HEXP1");
        Click(Screen(RewardScreen).xWidget<XList>("xlist")[0].GetWidget<XList>("items")
            .First(box => box.Object.NeedInChildren<XZubViewBox>().m_itemId == "HEXP1").Object);
        Click(Screen(RewardScreen), "btn");
        WaitFor(() => !IsOpen(RewardScreen) && Screen(ResultScreen).xSubObject("received_tip").ActiveSelf);
        // Compares the client's count with a fresh reply from the server, so a reward that only
        // one side has booked is noticed.
        Assert.Equal((owned + 3, owned + 3),
            (GetOwnedCount("HEXP1"), Request("IndexAction.run").res.GetInt("bagView.item_list.HEXP1")));
    }

    [Fact]
    public void The_stage_shown_is_never_above_the_last_one_that_the_league_rewards()
    {
        // The points are added on the server before the screen opens. Even with 9000 points, it
        // has to stop at stage 5 and show 0 in value2.
        InTransaction(static tx => LeagueEntry.Of(tx.GetPlayer(1))!.AddToContribution(tx.GetPlayer(1), "score", 9000));
        UIAllianceActivityMain.ShowUI();
        Assert.Equal(("5", "0"), (Screen(LeagueScreen).xLabel("lv").Text, Screen(LeagueScreen).xLabel("value2").Text));
    }

    [Fact]
    public void A_task_that_a_merger_has_moved_to_the_new_alliance_stays_listed_on_the_main_screen()
    {
        UIAllianceActivityMain.ShowUI();
        Screen(LeagueScreen);
        Player.GetActivityController().sendHttpGetTask(FindOffer(static _ => true)!.task!.Value.Id, null);
        WaitFor(() => !UIAllianceActivityCell.MyTask.IsEmpty);
        InTransaction(static tx =>
        {
            // Merges the player's alliance into alliance 2 without using the client, which has to
            // learn of its new alliance and keep the task.
            var (alliance, otherAlliance) = (tx.GetPlayer(1).Alliance!, Movra.Server.Alliance.Find(tx, 2)!);
            alliance.Propose(otherAlliance, keepsLeader: false, keepsName: false);
            alliance.MergeWith(otherAlliance);
        });
        WaitFor(() => Union.gid == "2" && !UIAllianceActivityCell.MyTask.IsEmpty);
    }

    [Fact]
    public void Technologies_give_their_buff_permanently_and_a_skill_for_a_limited_time()
    {
        UIStrongestUnionTech.Show();
        var normalSpeed = GetBuff("10_u_spd_march");
        ResearchTechnology("U_ROADS");
        WaitFor(() => GetBuff("10_u_spd_march") > normalSpeed);
        ResearchTechnology("U_THRIFT");
        ResearchTechnology("U_HASTE");
        // The normal buff is read after the research, so that permanent buffs are part of it and
        // only the skill can raise it further.
        var (skill, normalBuff) = (UnionTechUtil.GetTechItem("U_HASTE", 1)!, GetBuff(GetSkillBuffKey()));

        Click(Screen(TechScreen), "Tabs/5");
        Click(Screen(TechScreen), "U_HASTE");
        DonateUntilFull("U_HASTE", "energy");
        // Full energy alone must not change the buff; the activation does.
        Assert.Equal(normalBuff, GetBuff(GetSkillBuffKey()));
        Click(Screen(DonationScreen), "btn_activate");
        WaitFor(() =>
            GetBuff(GetSkillBuffKey()) > normalBuff && Screen(DonationScreen).xSubObject("state7").ActiveSelf);
        // One second more than buff_time ends the skill. The buff then has to fall back to its
        // former value, and the screen to state1, in which donations are possible again.
        Advance(skill.GetInt("buff_time") + 1);
        WaitFor(() =>
            GetBuff(GetSkillBuffKey()) == normalBuff && Screen(DonationScreen).xSubObject("state1").ActiveSelf);

        // Builds the key from the first effect of the skill's level 1: an effect named u_spd_march
        // would give 10_u_spd_march.
        static string GetSkillBuffKey() =>
            "10_" + UnionTechUtil.GetTechItem("U_HASTE", 1)!.GetSubJsonTree("buff_effect")!.GetKeys()[0];
    }

    [Fact]
    public void A_recommended_skill_leads_to_the_technology_that_unlocks_it()
    {
        Request("GroupAction.setRecommendTech", "tech_id", "U_HASTE", "re_tech_type", 2);
        UIStrongestUnionTech.Show();
        WaitFor(() => GetTab() == "5");
        Click(Screen(TechScreen), "U_HASTE");
        // The first entry in state4 is a condition of the skill, and its button has to switch from
        // tab 5 to tab 3.
        Click(Screen(DonationScreen).xWidget<XList>("state4")[0].Object.Need("goto2"));
        Assert.Equal("3", GetTab());

        string GetTab() => Screen(TechScreen).xWidget<UIToggleEx>("Tabs").currentTab!.Object.Name;
    }

    private float GetBuff(string key) => Player.GetZubBuffController().GetTotalBuffValue(key);

    /// <summary>
    /// Returns null if no acceptable task matches. The state is tested first, so the task is read
    /// only for acceptable cells.
    /// </summary>
    private UIAllianceActivityCell? FindOffer(Predicate<string> isWanted) => Screen(LeagueScreen).Object
        .GetComponentsInChildren<UIAllianceActivityCell>(includeInactive: false)
        .Find(cell => cell.GetState() == UIAllianceActivityCell.State.ACCEPTABLE && isWanted(cell.task!.Value.Id));

    /// <summary>
    /// Raises a technology from level 0 to 1. The technology screen must be open on the tab that
    /// shows it, and is in front again at the end.
    /// </summary>
    private void ResearchTechnology(string tech)
    {
        Click(Screen(TechScreen), tech);
        DonateUntilFull(tech, "exp");
        Click(Screen(DonationScreen), "btn_upgrade");
        WaitFor(() => Union.IsUpgrading(tech) && !IsOpen(DonationScreen));
        // up_tech_time is a point in time, so the current time is subtracted: an end at 1000 and a
        // clock at 400 give 603 seconds, with 3 to spare.
        Advance(Union.groupTech.GetInt("up_tech_time") - TimeMgr.instance.GetTimeStamp() + 3);
        Assert.Equal(1, Union.GetTechLvById(tech));
    }

    /// <summary>
    /// Donates as long as the screen shows state1. The progress is kept under exp for a technology
    /// and under energy for a skill.
    /// </summary>
    private void DonateUntilFull(string tech, string progressKey)
    {
        while (Screen(DonationScreen).xSubObject("state1").ActiveSelf)
        {
            var oldProgress = Union.groupTech.GetInt($"tech_list.{tech}.{progressKey}");
            Click(Screen(DonationScreen), "btn_give1");
            AgreeToPrice();
            // Waits until the donation has been counted, so that the next round starts from the
            // new progress and the current state of the screen.
            WaitFor(() => Union.groupTech.GetInt($"tech_list.{tech}.{progressKey}") > oldProgress);
        }
    }
}
