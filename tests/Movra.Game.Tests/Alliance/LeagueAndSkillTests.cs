namespace Movra.Game.Tests.Alliance;

/// <summary>What an officer's alliance earns over days, by taps.</summary>
public sealed class LeagueAndSkillTests() : OfficerTest("""
    {"user_info":{"score":{"D":9000000}},"maincity":{"building_list":{"1":{"build_lv":6}}},"group":{"gid":"1","status":8}}
    """, runningEvent: "LEAGUE")
{
    private const string League = "AllianceActivityMainUI", Result = "AllianceActivityFinishedUI";
    private const string Rewards = "AllianceActivityReceiveRewardUI";
    private const string Operation = "StrongestUnionTechOperationUI", Tree = UIStrongestUnionTech.Screen;

    [Fact]
    public void A_league_task_is_taken_done_and_delivered_and_the_last_day_pays()
    {
        UIAllianceActivityMain.ShowUI();
        // Tasks are struck out until one is offered that donations do.
        while (Offer(static id => id.StartsWith("donate", StringComparison.Ordinal)) is null)
        {
            Click(Offer(static _ => true)!.Object.Need("btn_cancel"));
            Screen(League);
            Advance(ConfigManager.Table("kelda_rule").GetInt("task_refresh"));
        }
        Click(Offer(static id => id.StartsWith("donate", StringComparison.Ordinal))!.Object);
        Click(Screen(League), "bottom_btn");
        WaitFor(() => !UIAllianceActivityCell.MyTask.IsEmpty);
        var (task, score) = (UIAllianceActivityCell.MyTask.Clone(), Store.GetInt("groupActivity.groupScore"));
        var open = new Queue<string>(["U_HUNT", "U_BLADES", "U_SHIELDS", "U_FLAGS", "U_THRIFT", "U_ROADS"]);
        for (var given = 0; given < task.GetInt("targetNum");)
        {
            if (Request("GroupAction.doDonate", "tech_id", open.Peek(), "type", 2).error == "ok")
                given++;
            else
                open.Dequeue();
        }
        WaitFor(() => Screen(League).xLabel("bottom_btn").Text == Localization.Get("word_delivery"));
        Click(Screen(League), "bottom_btn");
        WaitFor(() => UIAllianceActivityCell.MyTask.IsEmpty);
        var worth = ConfigManager.Row("union_task", task.GetString("taskId")).GetInt("integral");
        Assert.Equal(score + worth, Store.GetInt("groupActivity.groupScore"));
        Click(Screen(League), "btn_rank");
        Assert.Equal(Localization.Get("word_integral") + worth,
            Screen("AllianceActivityContributionUI").xLabel("my_score").Text);
        Click(Screen("AllianceActivityContributionUI"), "Close");

        Advance(Player.GetActivityController().GetActTimeCountDown() + 1);
        Click(Screen(Result), "bottom_btn");
        var owned = Owned("HEXP1");
        Click(Screen(Rewards).xWidget<XList>("xlist")[0].GetWidget<XList>("items")
            .First(box => box.Object.NeedInChildren<XZubViewBox>().m_itemId == "HEXP1").Object);
        Click(Screen(Rewards), "btn");
        WaitFor(() => !IsOpen(Rewards) && Screen(Result).xSubObject("received_tip").ActiveSelf);
        Assert.Equal((owned + 3, owned + 3),
            (Owned("HEXP1"), Request("IndexAction.run").res.GetInt("bagView.item_list.HEXP1")));
    }

    [Fact]
    public void Technologies_give_their_buff_when_they_are_done_and_a_skill_for_its_time()
    {
        UIStrongestUnionTech.Show();
        var speed = Buff("10_u_spd_march");
        Study("U_ROADS");
        WaitFor(() => Buff("10_u_spd_march") > speed);
        Study("U_THRIFT");
        Study("U_HASTE");
        var (skill, before) = (UnionTechUtil.GetTechItem("U_HASTE", 1)!, Buff(Key()));

        Click(Screen(Tree), "Tabs/5");
        Click(Screen(Tree), "U_HASTE");
        Fill("U_HASTE", "energy");
        Assert.Equal(before, Buff(Key()));
        Click(Screen(Operation), "btn_activate");
        WaitFor(() => Buff(Key()) > before && Screen(Operation).xSubObject("state7").ActiveSelf);
        Advance(skill.GetInt("buff_time") + 1);
        WaitFor(() => Buff(Key()) == before && Screen(Operation).xSubObject("state1").ActiveSelf);

        static string Key() =>
            "10_" + UnionTechUtil.GetTechItem("U_HASTE", 1)!.GetSubJsonTree("buff_effect")!.GetKeys()[0];
    }

    private float Buff(string key) => Player.GetZubBuffController().GetTotalBuffValue(key);

    private UIAllianceActivityCell? Offer(Predicate<string> isWanted) => Screen(League).Object
        .GetComponentsInChildren<UIAllianceActivityCell>(includeInactive: false)
        .Find(cell => cell.GetState() == UIAllianceActivityCell.State.ACCEPTABLE && isWanted(cell.task!.Value.Id));

    private void Study(string tech)
    {
        Click(Screen(Tree), tech);
        Fill(tech, "exp");
        Click(Screen(Operation), "btn_upgrade");
        WaitFor(() => Union.IsUpgrading(tech) && !IsOpen(Operation));
        Advance(Union.groupTech.GetInt("up_tech_time") - TimeMgr.instance.GetTimeStamp() + 3);
        Assert.Equal(1, Union.GetTechLvById(tech));
    }

    private void Fill(string tech, string gain)
    {
        while (Screen(Operation).xSubObject("state1").ActiveSelf)
        {
            var given = Union.groupTech.GetInt($"tech_list.{tech}.{gain}");
            Click(Screen(Operation), "btn_give1");
            AgreeToPrice();
            WaitFor(() => Union.groupTech.GetInt($"tech_list.{tech}.{gain}") > given);
        }
    }
}
