namespace Movra.Engine.Assets;

/// <summary>
/// Content that was asked for and not found, each thing once, in the order in which it was first missed.
/// </summary>
public sealed class MissingAssetLog
{
    private readonly OrderedDictionary<(string Kind, string Name), int> _misses = [];
    private int _moment;

    /// <param name="kind">The asset's class, "Sprite" or "Text".</param>
    public void Add(string kind, string name)
    {
        lock (_misses)
            _misses[(kind, name)] = _moment;
    }

    /// <summary>Begins a new moment, for <see cref="Since"/>.</summary>
    public int Mark()
    {
        lock (_misses)
            return ++_moment;
    }

    /// <summary>What was missed since a moment.</summary>
    public IReadOnlyList<(string Kind, string Name)> Since(int moment)
    {
        lock (_misses)
            return [.. _misses.Where(m => m.Value >= moment).Select(m => m.Key)];
    }
}
