using System.Text.RegularExpressions;
using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Widgets;

namespace Movra.Shot;

/// <summary>
/// Finds what is wrong with a screen: logged errors, missing content, nothing to see, text keys instead of texts, and
/// cut-off texts.
/// </summary>
internal sealed partial class ScreenCheck : IDisposable
{
    private readonly List<string> _errors = [];
    private readonly int _missingAssetsMark = AssetStore.Current.MissingAssets.Mark();

    public ScreenCheck() => Log.Written += OnLog;

    /// <summary>Ends the check and returns what is wrong.</summary>
    public IReadOnlyList<string> Finish(SceneObject? screen)
    {
        Dispose();
        foreach (var (kind, name) in AssetStore.Current.MissingAssets.Since(_missingAssetsMark))
        {
            // Ignores missing sounds of the figures' animations, because these sounds are optional.
            if (name.StartsWith("models/figure/", StringComparison.Ordinal)
                && name.Contains("_s_", StringComparison.Ordinal))
                continue;
            // Ignores missing files in "localization/". Tables are looked for there first, and then in "config/".
            if (!name.StartsWith("localization/", StringComparison.Ordinal))
                _errors.Add($"there is no {kind.ToLowerInvariant()} \"{name}\"");
        }
        if (screen != null && screen.ActiveInHierarchy)
            CheckWidgets(screen);
        else if (screen is not null)
            _errors.Add("closed itself");
        return [.. _errors.Distinct()];
    }

    public void Dispose() => Log.Written -= OnLog;

    private void CheckWidgets(SceneObject screen)
    {
        var widgets = screen.GetComponentsInChildren<Widget>(includeInactive: false);
        if (!widgets.Exists(static widget =>
            widget.Alpha > 0 && widget is Sprite or Picture or Label { Text.Length: > 0 }))
            _errors.Add("shows nothing");
        foreach (var label in widgets.OfType<Label>())
        {
            if (TextKeyRegex().IsMatch(label.Text))
                _errors.Add($"shows the text key \"{label.Text}\"");
            // Ignores labels whose text can't shrink. They show the beginning of a long text on purpose.
            if (label.IsTruncated && label.MinFontSize < label.FontSize)
                _errors.Add($"cuts off \"{label.Text}\" in {label.Object.Name}");
        }
    }

    private void OnLog(LogSeverity severity, string text)
    {
        if (severity < LogSeverity.Error)
            return;
        lock (_errors)
            _errors.Add(text.Split('\n')[0]);
    }

    [GeneratedRegex("^[A-Za-z]+(_[A-Za-z0-9]+)+$")]
    private static partial Regex TextKeyRegex();
}
