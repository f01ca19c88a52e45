using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>A player who does nothing while the ancient realm is open for several days.</summary>
public sealed class RealmDaysTests() : ClockTest("{}", "late", runningEvent: "ANCIENT")
{
    private const int Day = 86400;

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void The_badge_shows_what_the_kingdom_has_achieved_once_the_player_has_entered_the_realm(int entryDay)
    {
        // The first day's event counts the player's own hunts, the second day's the donations of his kingdom.
        for (var day = 0; day <= 2; day++)
        {
            if (day == entryDay)
                EnterRealm();
            Host.Run(2);
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            if (day >= entryDay)
                Assert.Equal(day == 2,
                    Player.GetGuideController()!.GetAncientRedOpenState(GuideController.A_YuanGuDaShiJi));
            Clock.Advance(Day);
            InTransaction(static _ => { });
        }
    }

    private void EnterRealm()
    {
        UIFunctionButton.OpenWindow("ANCIENT2", null);
        Click(Screen("AncientExplainUI"), "btn_goto");
        Click(Screen("AncientEnterUI"), "btn_goto");
        WaitFor(() => Player.GetWorldController()!.GetCurAncientActivityState() == CAAS.IN_ANCIENT);
    }
}
