using Movra.Game.Tests.Items;

namespace Movra.Game.Tests.Alliance;

/// <summary>A lord who looks on while the days of the ancient realm pass.</summary>
public sealed class RealmDaysTests() : ClockTest("{}", "late", runningEvent: "ANCIENT")
{
    private const int Day = 86400;

    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void What_his_kingdom_reaches_without_him_lights_the_mark_of_who_has_entered(int daysBefore)
    {
        // The first day's event asks for his own hunts, the second for what his kingdom has given.
        for (var day = 0; day <= 2; day++)
        {
            if (day == daysBefore)
                Enter();
            Host.Run(2);
            WaitFor(() => !GlobalManager.requestMgr.isBusy);
            if (day >= daysBefore)
                Assert.Equal(day == 2,
                    Player.GetGuideController()!.GetAncientRedOpenState(GuideController.A_YuanGuDaShiJi));
            Clock.Advance(Day);
            InTransaction(static _ => { });
        }
    }

    private void Enter()
    {
        UIFunctionButton.OpenWindow("ANCIENT2", null);
        Click(Screen("AncientExplainUI"), "btn_goto");
        Click(Screen("AncientEnterUI"), "btn_goto");
        WaitFor(() => Player.GetWorldController()!.GetCurAncientActivityState() == CAAS.IN_ANCIENT);
    }
}
