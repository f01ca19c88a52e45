/*
 * Rewrites the remaining time once a second in a routine that OnShow starts, and closes the screen
 * when the time has passed.
 */
namespace Movra.Game;

/// <summary>Counts down to the time at which a title can be given again, and then closes.</summary>
public class UIStrongestUnionOfficalTitlesTip : XUnionUI
{
    public static void Show(int timestamp) => Open("StrongestUnionOfficalTitlesTipUI", "timestamp", timestamp);

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Without this, a second OnShow would leave the earlier countdown running, and it would
        // write to the same label.
        StopAllRoutines();
        StartRoutine(UpdateUI(e.ps.GetInt("timestamp")));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("btn_ok", CloseUI);
    }

    private IEnumerator UpdateUI(int timestamp)
    {
        // Zero is still drawn: from 2 seconds left, the text shows 2, 1 and 0 before the screen
        // closes.
        while (timestamp - Now is >= 0 and var left)
        {
            SetText("time",
                UnionTexts.Format("clan_title_tips2",
                    XCountdown.GetTimeString(XCountdown.GetModeBySeconds(left), left, null, null, null)));
            yield return Wait.Seconds(1);
        }
        CloseUI();
    }
}
