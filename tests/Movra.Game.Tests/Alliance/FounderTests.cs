using Movra.Engine.Tests.Drawing;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>
/// A player goes from member to leader in the real program. This client follows him, and is told of each change.
/// </summary>
public sealed class FounderTests() : PlayerTest("""
    {"user_info":{"score":{"D":5000,"S":9000000,"W":9000000,"R":9000000,"I":9000000}},"highAttack":{"pass":1},
     "maincity":{"building_list":{"1":{"build_lv":12},"2":{"build_lv":11}}}}
    """)
{
    private const string Home = UIStrongestUnion.Screen;

    protected override bool HasNpcActivity => false;

    [WindowFact]
    public void An_ally_sees_a_player_ask_leave_accept_promote_and_expel_without_reloading()
    {
        var union = Player.GetUnionController();
        using var founder = new SecondClient(FounderBot.Stage, Server.Address);
        var joined = founder.Await(FounderBot.Joined, WaitFor);
        // From here on he may ask for help at any moment, and nobody else.
        InTransaction(tx => Movra.Server.Alliance.Find(tx, long.Parse(joined))!.Data.Remove("asked"));
        union.JoinUnion(joined, _ => UIStrongestUnion.Show());
        var members = Screen(Home).xLabel("MemberNum").Text.Split('/')[0].AsNumber();
        founder.Await(FounderBot.Asked, WaitFor);
        WaitFor(Waits);
        union.ReqHelpAll(null, fast: false);
        WaitFor(() => !Waits());
        Assert.Equal("5", founder.Await(FounderBot.Bought, WaitFor));
        var founded = founder.Await(FounderBot.Founded, WaitFor);
        WaitFor(() => Screen(Home).xLabel("MemberNum").Text == $"{members - 1}/50");

        union.QuitUnion(_ => union.JoinUnion(founded, _ => { }));
        WaitFor(() => union.gname == "Oathkeepers" && union.status == UnionRank.R4, 300);
        UIStrongestUnion.Show();
        Screen(Home);
        union.SetMessage("Hold the bridge", "inner", null);
        founder.Await(Bot.Done, WaitFor);
        WaitFor(() => !union.isJoinUnion && !IsOpen(Home));

        bool Waits() => Screen(Home).xSubObject("btn_help/point").ActiveSelf;
    }
}
