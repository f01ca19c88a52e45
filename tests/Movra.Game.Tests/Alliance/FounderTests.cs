using Movra.Engine.Tests.Drawing;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// Tests that the other members see each change in their alliance. A bot in a second client is first a member and then
/// the leader of an alliance that the test's own player joins.
/// </summary>
public sealed class FounderTests() : PlayerTest("""
    {"user_info":{"score":{"D":5000,"S":9000000,"W":9000000,"R":9000000,"I":9000000}},"highAttack":{"pass":1},
     "maincity":{"building_list":{"1":{"build_lv":12},"2":{"build_lv":11}}}}
    """)
{
    private const string AllianceScreen = UIStrongestUnion.Screen;

    protected override bool HasNpcActivity => false;

    [WindowFact]
    public void An_ally_sees_each_change_that_a_member_or_leader_makes_without_reloading()
    {
        var union = Player.GetUnionController();
        using var founder = new SecondClient(FounderBot.Scenario, Server.Address);
        var botsAlliance = founder.WaitForLine(FounderBot.JoinedAlliancePrefix, WaitFor);
        // Removes all requests for help, so that the next request can only come from the bot.
        InTransaction(tx => Movra.Server.Alliance.Find(tx, long.Parse(botsAlliance))!.Data.Remove("asked"));
        union.JoinUnion(botsAlliance, _ => UIStrongestUnion.Show());
        var memberCount = Screen(AllianceScreen).xLabel("MemberNum").Text.Split('/')[0].AsNumber();
        founder.WaitForLine(FounderBot.AskedForHelpPrefix, WaitFor);
        WaitFor(HasRequests);
        union.ReqHelpAll(null, fast: false);
        WaitFor(() => !HasRequests());
        Assert.Equal("5", founder.WaitForLine(FounderBot.BoughtItemsPrefix, WaitFor));
        var newAlliance = founder.WaitForLine(FounderBot.FoundedAlliancePrefix, WaitFor);
        WaitFor(() => Screen(AllianceScreen).xLabel("MemberNum").Text == $"{memberCount - 1}/50");

        union.QuitUnion(_ => union.JoinUnion(newAlliance, _ => { }));
        WaitFor(() => union.gname == "Oathkeepers" && union.status == UnionRank.R4, 300);
        UIStrongestUnion.Show();
        Screen(AllianceScreen);
        union.SetMessage("Hold the bridge", "inner", null);
        founder.WaitForLine(Bot.EndMark, WaitFor);
        WaitFor(() => !union.isJoinUnion && !IsOpen(AllianceScreen));

        bool HasRequests() => Screen(AllianceScreen).xSubObject("btn_help/point").ActiveSelf;
    }
}
