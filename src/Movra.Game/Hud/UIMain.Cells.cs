namespace Movra.Game;

// Adds cells to the list of work in progress.
public partial class UIMain
{
    private const string NoTimeLeft = "00:00:00";

    /// <summary>Adds a cell for work in progress. The list is refreshed when the work ends.</summary>
    /// <param name="total">How many seconds the whole work takes; 0 if unknown.</param>
    private XQueueCell AddRunningCell(string icon, string name, int endTime, int total = 0, Action? onEnd = null)
    {
        var cell = AddCell();
        var secondsLeft = endTime - Now;
        cell.ShowRunning(icon, name, secondsLeft, total);
        cell.time.StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), () =>
        {
            UpdateQueueList();
            onEnd?.Invoke();
        }, true, "FFFFFF");
        return cell;
    }

    /// <summary>Adds a cell for finished work, with a button to collect the result.</summary>
    private void AddFinishedCell(string icon, string name, Action collect, string timeText = "")
    {
        var cell = AddCell();
        cell.ShowFinished(icon, name, timeText);
        cell.SetAction(XQueueCell.CollectSprite, collect);
    }

    private XQueueCell AddCell() => CellList!.AddElement(true)!.Object.Need<XQueueCell>();

    private static string Text(string key, params ReadOnlySpan<object?> values) =>
        values.IsEmpty
            ? Localization.Get(key)
            : string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);
}
