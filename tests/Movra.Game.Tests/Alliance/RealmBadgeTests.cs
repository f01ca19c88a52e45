using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>Tests a badge of the ancient realm over several days on which the player does nothing.</summary>
public sealed class RealmBadgeTests() : ClockTest("{}", "late", runningEvent: "ANCIENT")
{
    private const int Day = 86400;

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void The_badge_appears_once_the_kingdom_has_reached_a_goal_and_the_player_has_entered_the_realm(int entryDay)
    {
        // The player misses the first day's goal, because only his own hunts count. The whole kingdom's donations reach
        // the second day's goal, so its reward can be claimed on the third day (day 2).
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
