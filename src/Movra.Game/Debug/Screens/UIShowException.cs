/*
 * Keeps exception texts in a static queue, so they outlive the screen that shows them. Show hands
 * the text over as an argument, and OnOpened masks it, queues it and redraws the list.
 */
namespace Movra.Game;

/// <summary>Lists the latest exceptions, oldest first.</summary>
public class UIShowException : DebugScreen
{
    private const int MaxEntries = 20;
    private const int MaxEntryLength = 600;

    public static Queue<string> exceptions { get; } = [];

    public static void Show(string error) => OpenIfDebugging("ShowExceptionUI", JsonTree.Create("error", error));

    protected override void OnStart()
    {
        base.OnStart();
        xButton("clear").SetListener(() =>
        {
            exceptions.Clear();
            Refresh();
        });
    }

    protected override void OnOpened(JsonTree arguments)
    {
        if (arguments.GetString("error") is { Length: > 0 } error)
            exceptions.Enqueue(
                FormattableString.Invariant($"{GlobalManager.instance.serverUTCTime}:{Secrets.Mask(error)}"));
        // An opening adds at most one entry, so removing one is enough: 21 entries become 20.
        if (exceptions.Count > MaxEntries)
            exceptions.Dequeue();
        Refresh();
    }

    /// <summary>
    /// Entries are cut to 600 characters before escaping, so the cut cannot split an escape
    /// sequence.
    /// </summary>
    private void Refresh() => xLabel("entries").Text =
        Markup.Escape(
            string.Join("\n\n", exceptions.Select(static entry => entry[..Math.Min(entry.Length, MaxEntryLength)])));
}
