/*
 * Walks the widgets below the desktop root and reduces each active object to one hash of its
 * rounded position, scale and appearance, and each camera to a hash of its exact position and
 * rotation. The walk runs in the constructor, so a snapshot that Now returns is complete. Two
 * snapshots are compared by object: ChangesSince covers objects found in both, AddedOrRemovedSince
 * those found in only one.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Movra.Engine.Drawing;
using Movra.Engine.Widgets;

namespace Movra.Game.Tests.Monkey;

/// <summary>Records what everything visible looks like at one moment, as a hash for each object.</summary>
internal sealed partial class ScreenSnapshot
{
    private readonly Dictionary<object, int> _hashes = [];

    private ScreenSnapshot()
    {
        Record(UIMgr.desktopRoot);
        foreach (var camera in SceneRenderer.Current.Cameras)
            _hashes[camera] = HashCode.Combine(camera.Transform.Position, camera.Transform.Rotation);
    }

    public static ScreenSnapshot Now => new();

    /// <summary>Returns the objects that looked different in the earlier snapshot.</summary>
    public HashSet<object> ChangesSince(ScreenSnapshot earlier) =>
        [.. _hashes.Where(entry =>
            earlier._hashes.TryGetValue(entry.Key, out var earlierHash) && earlierHash != entry.Value)
            .Select(entry => entry.Key)];

    /// <summary>Returns the objects that have appeared or disappeared since the earlier snapshot.</summary>
    public IEnumerable<object> AddedOrRemovedSince(ScreenSnapshot earlier) =>
        _hashes.Keys.Where(o => !earlier._hashes.ContainsKey(o))
            .Concat(earlier._hashes.Keys.Where(o => !_hashes.ContainsKey(o)));

    private void Record(SceneObject o)
    {
        // Ends the walk for the children too, so hiding a parent makes its whole subtree count as
        // removed.
        if (!o.ActiveInHierarchy)
            return;
        // Scale is multiplied by 100 before rounding, so a button that grows from 1 to 1.05 counts
        // as changed (100 to 105), while a position drifting from 10.1 to 10.4 doesn't.
        _hashes[o] = HashCode.Combine(Round(o.Transform.LocalPosition), Round(o.Transform.LocalScale * 100),
            GetAppearanceHash(o.GetComponent<Widget>()));
        foreach (var child in o.Children)
            Record(child);
    }

    /// <summary>
    /// Cuts countdowns out of labels, so "Ready in 1:02" and "Ready in 1:01" have equal hashes and
    /// a running timer isn't a change.
    /// </summary>
    private static int GetAppearanceHash(Widget? widget) => widget is null ? 0 : HashCode.Combine(
        widget.Color, widget.Alpha, widget.Grey, widget.Bright, widget.Width, widget.Height,
        widget switch
        {
            Label label => Countdown().Replace(label.Text, ""),
            Sprite sprite => sprite.Image,
            Picture picture => picture.MainTexture,
            _ => (object?)null,
        });

    private static Vector3 Round(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));

    [GeneratedRegex(@"\d+:\d\d(:\d\d)?")]
    private static partial Regex Countdown();
}
