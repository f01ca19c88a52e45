/*
 * Starts with two owned hallows, the second of them equipped, and swaps them by tapping. Refused
 * requests before and after the swap mark what the server allows.
 */
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.World;

public sealed class HallowTests()
    : ServerTest("""{"lord":{"hallows":{"list":{"HALLOWS_1":{"on":0},"HALLOWS_2":{"on":1}}}}}""")
{
    [Fact]
    public void A_player_equips_another_hallow_once_and_opens_the_ranking()
    {
        var player = EnterGame();
        Assert.Equal("msg_impossible_check", Request(HallowController.Equip_Hallows, "id", "HALLOWS_5").error);
        UIHallow.Show();
        Tap("list/0");
        Tap("btn_replace");
        WaitFor(() => player.GetHallowrController().CheckCanUseFreeTransfer() is not null);
        var buffs = player.GetZubBuffController();
        // The newly equipped hallow gives 15% march speed, and no build speed remains.
        Assert.Equal((0.15f, 0f), (buffs.GetBuffValue("10_spd_march"), buffs.GetBuffValue("10_spd_build")));
        // HALLOWS_2 is owned, unlike HALLOWS_5, so here the swap just made causes the refusal.
        Assert.Equal("msg_impossible_check", Request(HallowController.Equip_Hallows, "id", "HALLOWS_2").error);
        Tap("btn_rank");
        WaitFor(() => UIMgr.instance.IsUIActive("HallowsRankUI"));
    }

    private void Tap(string widget)
    {
        Host.Run(0.6f);
        PointerEvents.Current.ClickOn(UIMgr.instance.GetUI("HallowsUI")!.Need(widget));
    }
}
