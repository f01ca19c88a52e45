namespace Movra.Game;

/// <summary>What the cells of the list of running work have in common.</summary>
public partial class UIMain
{
    private const string NoTimeLeft = "00:00:00";

    /// <summary>Adds work that runs until some moment; then the list is made anew.</summary>
    /// <param name="total">The seconds of all of it, where they are known.</param>
    private XQueueCell AddRunning(string icon, string name, int end, int total = 0, Action? atEnd = null)
    {
        var cell = AddCell();
        var left = end - Now;
        cell.ShowRunning(icon, name, left, total);
        cell.time.StartCountdown(left, XCountdown.GetModeBySeconds(left), () =>
        {
            UpdateQueueList();
            atEnd?.Invoke();
        }, true, "FFFFFF");
        return cell;
    }

    /// <summary>Adds work that waits to be collected.</summary>
    private void AddFinished(string icon, string name, Action collect, string timeText = "")
    {
        var cell = AddCell();
        cell.ShowOver(icon, name, timeText);
        cell.SetAction(XQueueCell.Collect, collect);
    }

    private XQueueCell AddCell() => Queues!.AddElement(true)!.Object.Need<XQueueCell>();

    private static string Text(string key, params ReadOnlySpan<object?> values) =>
        values.IsEmpty
            ? Localization.Get(key)
            : string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);
}
