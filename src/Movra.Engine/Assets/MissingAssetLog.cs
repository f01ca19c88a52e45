namespace Movra.Engine.Assets;

/// <summary>
/// Lists content that was requested but not found. Each item appears once, in the order of the first requests.
/// </summary>
public sealed class MissingAssetLog
{
    private readonly OrderedDictionary<(string Kind, string Name), int> _misses = [];
    private int _marker;

    /// <param name="kind">Class of the missing asset, such as "Texture"; "Sprite" for a sprite, "Text" for a translated
    /// text.</param>
    public void Add(string kind, string name)
    {
        lock (_misses)
            _misses[(kind, name)] = _marker;
    }

    /// <summary>Returns a marker. Pass it to <see cref="Since"/> to list what was missed after this call.</summary>
    public int Mark()
    {
        lock (_misses)
            return ++_marker;
    }

    /// <summary>Returns what was missed since a marker from <see cref="Mark"/>.</summary>
    public IReadOnlyList<(string Kind, string Name)> Since(int marker)
    {
        lock (_misses)
            return [.. _misses.Where(m => m.Value >= marker).Select(m => m.Key)];
    }
}
