namespace Movra.Engine.Widgets;

/// <summary>Knows which rectangles wait for a new layout and settles them before each drawing.</summary>
public sealed class WidgetLayout : IDisposable
{
    /// <summary>Ties in a circle would go on for ever; a sound tree needs a few rounds.</summary>
    private const int MostRounds = 20;

    private List<Region> _stale = [];
    private List<Region> _settling = [];
    private readonly List<Region> _followed = [];
    private bool _reported;

    public WidgetLayout()
    {
        GameHost.Current.Drawing += Settle;
    }

    public static WidgetLayout Current => GameHost.Current.Service<WidgetLayout>();

    internal static bool HasStale { get; private set; }

    /// <summary>Brings all sizes and places up to date.</summary>
    public void Settle()
    {
        for (var round = 0; FindMoved() || _stale.Count > 0; round++)
        {
            if (round == MostRounds)
            {
                if (!_reported)
                    Log.Warning($"the layout of {_stale[0].Object.Path} depends on itself");
                _reported = true;
                break;
            }
            (_stale, _settling) = (_settling, _stale);
            foreach (var region in _settling)
                if (region is { IsDestroyed: false, IsStale: true })
                    region.SettleChain();
            _settling.Clear();
        }
        HasStale = _stale.Count > 0;
    }

    public void Dispose() => HasStale = false;

    internal void Add(Region region)
    {
        _stale.Add(region);
        HasStale = true;
    }

    /// <summary>Looks each frame after a region that is tied to something other than its parent.</summary>
    internal void Follow(Region region) => _followed.Add(region);

    private bool FindMoved()
    {
        var found = false;
        for (var i = _followed.Count - 1; i >= 0; i--)
        {
            var region = _followed[i];
            if (region.IsDestroyed || !region.HasForeignTies)
            {
                region.IsFollowed = false;
                _followed.RemoveAt(i);
            }
            else if (region.HasMovedTarget)
            {
                region.MarkStale();
                found = true;
            }
        }
        return found;
    }
}
