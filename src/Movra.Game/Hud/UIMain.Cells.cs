namespace Movra.Game;

/// <summary>What the cells of the list of running work have in common.</summary>
public partial class UIMain
{
    private const string View = "btn_jishichakan";
    private const string Collect = "btn_lvdiduihao";
    private const string AskHelp = "btn_zidibangzhu";
    private const string OpenBuilding = "btn_lvdihuangjiantou";

    /// <summary>Adds work that runs until some moment; then the list is made anew.</summary>
    private void AddRunning(string name, int end, string button, Action click, Action? atEnd = null)
    {
        if (AddCell(name, button, click)?.GetWidget<XCountdown>("time") is not { } time)
            return;
        var seconds = end - Now;
        time.StartCountdown(seconds, XCountdown.GetModeBySeconds(seconds), () =>
        {
            UpdateQueueList();
            atEnd?.Invoke();
        }, true, "FFFFFF");
    }

    /// <summary>Adds work that waits to be collected.</summary>
    private void AddFinished(string name, Action collect) => AddCell(name, Collect, collect)?.FindDeep("time")?.SetActive(false);

    private SceneObject? AddCell(string name, string button, Action click)
    {
        if (AddCell() is not { } cell)
            return null;
        cell.GetWidget<Label>("name")!.Text = name;
        cell.GetWidget<Button>("Btn_Queue_Cell").SetButtonSpriteName(button);
        cell.FindDeep("Btn_Queue_Cell").SetListener(click);
        cell.SetListener(click);
        return cell;
    }

    private SceneObject? AddCell() => Queues?.AddElement(true)?.Object;

    private static string Text(string key, params ReadOnlySpan<object?> values) =>
        values.IsEmpty ? Localization.Get(key) : string.Format(CultureInfo.InvariantCulture, Localization.Get(key), values);
}
