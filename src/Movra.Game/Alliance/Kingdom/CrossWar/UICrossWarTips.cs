/*
 * Shows the war's dates as the controller already holds them, without a request, or a text for no
 * war if the open time is 0, and leads on to UICrossWarInfo.
 */
namespace Movra.Game;

/// <summary>The rules and times of the war between kingdoms.</summary>
public class UICrossWarTips : RealmScreen
{
    public static void Show() => Open("CrossWarTipsUI");

    public override void UpdateUI()
    {
        var war = Player.GetCrossWarController();
        SetText("dates",
            war.GetOpenTime() > 0
                ? FormatDates(war.GetOpenTime(), war.GetEndTime(), "MM/dd HH:mm")
                : Text("crossbattle_none"));
        OnTap("btn", () =>
        {
            CloseUI();
            UICrossWarInfo.Show();
        });
    }
}
