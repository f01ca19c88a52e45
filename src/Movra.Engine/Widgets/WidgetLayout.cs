namespace Movra.Engine.Widgets;

/// <summary>Knows which rectangles wait for a new layout and settles them before each drawing.</summary>
public sealed class WidgetLayout : IDisposable
{
    /// <summary>Ties in a circle would go on for ever; a sound tree needs a few rounds.</summary>
    private const int MaxRounds = 20;

    private List<LayoutBox> _stale = [];
    private List<LayoutBox> _updating = [];
    private readonly List<LayoutBox> _followed = [];
    private bool _reported;

    public WidgetLayout()
    {
        GameHost.Current.Drawing += Update;
    }

    public static WidgetLayout Current => GameHost.Current.Service<WidgetLayout>();

    internal static bool NeedsUpdate { get; private set; }

    /// <summary>Brings all sizes and places up to date.</summary>
    public void Update()
    {
        for (var round = 0; FindMoved() || _stale.Count > 0; round++)
        {
            if (round == MaxRounds)
            {
                if (!_reported)
                    Log.Warning($"the layout of {_stale[0].Object.Path} depends on itself");
                _reported = true;
                break;
            }
            (_stale, _updating) = (_updating, _stale);
            foreach (var box in _updating)
                if (box is { IsDestroyed: false, NeedsLayout: true })
                    box.UpdateWithParents();
            _updating.Clear();
        }
        NeedsUpdate = _stale.Count > 0;
    }

    public void Dispose() => NeedsUpdate = false;

    internal void Add(LayoutBox box)
    {
        _stale.Add(box);
        NeedsUpdate = true;
    }

    /// <summary>Looks each frame after a region that is tied to something other than its parent.</summary>
    internal void Follow(LayoutBox box) => _followed.Add(box);

    private bool FindMoved()
    {
        var found = false;
        for (var i = _followed.Count - 1; i >= 0; i--)
        {
            var box = _followed[i];
            if (box.IsDestroyed || !box.HasExternalAnchors)
            {
                box.IsFollowed = false;
                _followed.RemoveAt(i);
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
