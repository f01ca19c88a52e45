namespace Movra.Game;

/// <summary>
/// Base class of the screens about the kingdom and the ancient realm. They draw everything in <see cref="UpdateUI"/>.
/// </summary>
public abstract class RealmScreen : EventScreen
{
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        UpdateUI();
    }

    public abstract void UpdateUI();

    protected static string FormatDates(int start, int end, string format = "yyyy/MM/dd") =>
        $"{TimeMgr.instance.GetServerDateString(start, format)} - {TimeMgr.instance.GetServerDateString(end, format)}";

    /// <summary>
    /// Shows a countdown to the start of a period and then to its end, and redraws the screen at both times.
    /// </summary>
    protected void ShowPeriod(int start, int end, string runningTextKey = "personal_activity_3")
    {
        Object.StartCountdown("clock", (Now < start ? start : end) - Now, UpdateAfterCountdown,
            Now < start ? "word_StartSoon" : runningTextKey);
        SetActive("label_activity_state", Now >= end);
        SetText("label_activity_state", Text(start < 1 ? "ancient_coming_soon" : "activity_alreadyEnd"));
    }

    /// <summary>
    /// Redraws the screen a second after a countdown has ended, because the server may be slightly behind.
    /// </summary>
    protected void UpdateAfterCountdown() => DelayCall(1, _ => UpdateUI());

    /// <summary>
    /// Calls <paramref name="move"/>, which moves the castle. If an attack on the castle is on the way, asks the player
    /// first.
    /// </summary>
    protected void ConfirmCastleMove(StdCallbackFunc move) =>
        StartRoutine(Player.GetZubBuffController().CheckTip(move));
}
