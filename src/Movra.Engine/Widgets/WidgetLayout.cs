namespace Movra.Engine.Widgets;

/// <summary>Keeps track of the rectangles whose layout is outdated, and updates them before each drawing.</summary>
public sealed class WidgetLayout : IDisposable
{
    /// <summary>
    /// The maximum number of rounds in an update. A correct tree needs only a few; more are a sign that anchors depend
    /// on each other in a circle.
    /// </summary>
    private const int MaxRounds = 20;

    private List<LayoutBox> _outdated = [];
    private List<LayoutBox> _updating = [];
    private readonly List<LayoutBox> _tracked = [];
    private bool _hasReportedCycle;

    public WidgetLayout()
    {
        GameHost.Current.Drawing += Update;
    }

    public static WidgetLayout Current => GameHost.Current.GetService<WidgetLayout>();

    internal static bool NeedsUpdate { get; private set; }

    /// <summary>Updates all outdated sizes and positions now.</summary>
    public void Update()
    {
        for (var round = 0; InvalidateBoxesWithMovedTargets() || _outdated.Count > 0; round++)
        {
            if (round == MaxRounds)
            {
                if (!_hasReportedCycle)
                    Log.Warning($"the layout of {_outdated[0].Object.Path} depends on itself");
                _hasReportedCycle = true;
                break;
            }
            (_outdated, _updating) = (_updating, _outdated);
            foreach (var box in _updating)
                if (box is { IsDestroyed: false, NeedsLayout: true })
                    box.UpdateWithParents();
            _updating.Clear();
        }
        NeedsUpdate = _outdated.Count > 0;
    }

    public void Dispose() => NeedsUpdate = false;

    internal void Add(LayoutBox box)
    {
        _outdated.Add(box);
        NeedsUpdate = true;
    }

    /// <summary>
    /// Makes each <see cref="Update"/> check whether the objects that a rectangle is anchored to have moved.
    /// </summary>
    internal void Track(LayoutBox box) => _tracked.Add(box);

    private bool InvalidateBoxesWithMovedTargets()
    {
        var found = false;
        for (var i = _tracked.Count - 1; i >= 0; i--)
        {
            var box = _tracked[i];
            if (box.IsDestroyed || !box.HasExternalAnchors)
            {
                box.IsTracked = false;
                _tracked.RemoveAt(i);
            }
            else if (box.HasMovedTarget)
            {
                box.InvalidateLayout();
                found = true;
            }
        }
        return found;
    }
}
