namespace Movra.Game;

/// <summary>
/// Base of the screens of the kingdom and the ancient realm, which draw themselves from their arguments and the store.
/// </summary>
public abstract class RealmScreen : EventScreen
{
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
    }

    public abstract void UpdateUI();

    protected static string Dates(int start, int end, string format = "yyyy/MM/dd") =>
        $"{TimeMgr.instance.GetServerDateString(start, format)} - {TimeMgr.instance.GetServerDateString(end, format)}";

    /// <summary>Counts down to the start of a period, then to its end, and draws the screen anew at both.</summary>
    protected void ShowPeriod(int start, int end, string running = "personal_activity_3")
    {
        Object.RunClock("clock", (Now < start ? start : end) - Now, UpdateAfterClock,
            Now < start ? "word_StartSoon" : running);
        SetActive("label_activity_state", Now >= end);
        SetText("label_activity_state", Text(start < 1 ? "ancient_coming_soon" : "activity_alreadyEnd"));
    }

    /// <summary>A clock may end a moment before the server's second has come.</summary>
    protected void UpdateAfterClock() => DelayCall(1, _ => UpdateUI());

    /// <summary>Moves the castle, after a warning when an army is on its way to it.</summary>
    protected void Move(StdCallbackFunc move) => StartRoutine(Player.GetZubBuffController().CheckTip(move));
}
