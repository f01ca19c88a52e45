using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.City;

/// <summary>
/// Tests an attack on the player's city. The player provokes an NPC, who strikes back with his whole army.
/// </summary>
public sealed class SiegeTests() : ClockTest("""
    {"user_info":{"score":{"D":5000}},"soldier_list":{"S1":{"soldier_id":"S1","sum":20,"curnum":20}},
     "maincity":{"building_list":{"1":{"build_lv":12},"2":{"build_lv":8},"3":{"build_lv":28}}},"wall_data":{"traps_list":{"T1":{"sum":10}}}}
    """)
{
    [Fact]
    public void The_watchtower_warns_of_a_march_and_the_wall_burns_until_the_fire_is_put_out()
    {
        var watchtower = Player.Need<WatchTowerController>();
        UIMain.Show(false);
        var enemy = Request("UserAction.view", "fidk", "1000001_1").res.GetSubJsonTree("lord_data")!;
        Player.GetWorldController().ReqMarchOut(
            1, enemy.GetInt("x"), enemy.GetInt("y"), MARCH_TP.MARCH_TP_ATK_PLAYER, null,
            JsonTree.Parse("""{"soldier": [{"k": "S1", "v": "1"}]}"""));
        AdvanceUntil(() => watchtower.NeedAlert(out var isAttack) && isAttack);

        Click(Screen("UIMainUI"), "Dijunlaixi");
        Click(Screen("WatchTowerWarningUI").xWidget<XList>("list")[0].Object.Need("ViewBtn"));
        var marchScreen = Screen("WatchTowerFunctionUI");
        Assert.Equal(enemy.GetString("name"), marchScreen.xLabel("EnemyName").Text);
        Assert.Matches(@"[^~\d]\d+$", marchScreen.xLabel("ArmyLimit").Text);
        AdvanceUntil(() => Player.GetZubCityController().WallFireSecondsLeft > 0);
        WaitFor(() => !IsOpen("WatchTowerFunctionUI") && !watchtower.NeedAlert(out _));
        Click(Screen("WatchTowerWarningUI"), "Close");
        Assert.Equal((14, 3), (Store.GetInt("soldier_list.S1.curnum"), Store.GetInt("wall_data.traps_list.T1.hurt")));
        var mail = Request("MailAction.getMailInfo", "type", 6).res.GetSubJsonTreeList("mail_list")
            .First(static mail => mail.GetString("key") == "report_defence_lost");
        Assert.Equal(["5", "0"], mail.GetStringList("words").Skip(3).Take(2));

        // Shows the notice about the burning wall, as the city does when the player enters it.
        Player.GetZubCityController().ShowWallNotices();
        Answer("castleWall_tips5", "word_ok");
        UICastleWallRepair.Show(Player.GetZubCityController().GetBuildIduById(EnumBuildName.Door));
        Click(Screen("CastleWallRepairUI"), "FireBtn");
        Click(Screen("ResetLordGeniusUI"), "ResetBtn");
        WaitFor(() => Player.GetZubCityController().WallFireSecondsLeft <= 0);
        var wallInfo = Request("BuildingAction.wallView").res.GetSubJsonTree("wall_data.wall_info")!;
        Clock.Advance(600);
        Assert.InRange(wallInfo.GetInt("hp"), 1, wallInfo.GetInt("max_hp") - 1);
        Assert.Equal(wallInfo.GetInt("hp"), Request("BuildingAction.wallView").res.GetInt("wall_data.wall_info.hp"));
    }

    /// <summary>Advances the clock until a condition is met, in steps that are shorter than any march.</summary>
    private void AdvanceUntil(Func<bool> condition) => WaitFor(() =>
    {
        if (condition())
            return true;
        Clock.Advance(30);
        Request("BuildingAction.altarView");
        return false;
    });
}
