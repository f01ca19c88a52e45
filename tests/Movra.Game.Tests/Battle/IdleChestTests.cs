using Movra.Game.Tests.Items;
using Movra.Server;

namespace Movra.Game.Tests.Battle;

public sealed class IdleChestTests() : ClockTest("{}", "mid")
{
    [Fact]
    public void An_open_chest_updates_its_rewards_every_minute()
    {
        Player.Need<GuaJiController>().GetHangUpReward(null);
        WaitFor(static () => !GlobalManager.requestMgr.isBusy);
        Store.UpdatePropertySet(JsonTree.Create("dungeonView.gj_start_time", Now));
        UIHangup.ShowUI(JsonTree.Empty, null);
        var chest = Screen("HangupUI").Object;
        Assert.False(chest.FindDeep("takeBtn")!.ActiveInHierarchy);
        Clock.Advance(62);
        WaitFor(() => chest.FindDeep("takeBtn")!.ActiveInHierarchy);
        Assert.False(chest.FindDeep("nonReward")!.ActiveInHierarchy);
        Assert.Equal(1, InTransaction(static tx => tx.GetPlayer(1).GetTally(Deed.IdleReward)));
    }
}
