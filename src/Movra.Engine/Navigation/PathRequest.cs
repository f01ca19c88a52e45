using System.Numerics;

namespace Movra.Engine.Navigation;

/// <summary>A request for a path, which is answered at the start of the next frame.</summary>
public sealed class PathRequest : IOperation
{
    private readonly List<Vector3> _path = [];
    private readonly Action<List<Vector3>> _find;
    private readonly Action<PathRequest>? _completed;

    internal PathRequest(Action<List<Vector3>> find, Action<PathRequest>? completed) =>
        (_find, _completed) = (find, completed);

    public bool IsDone { get; private set; }

    /// <summary>The points of the path, including its start. Empty if there is no path.</summary>
    public IReadOnlyList<Vector3> Points => _path;

    internal void Process()
    {
        try
        {
            _find(_path);
        }
        finally
        {
            IsDone = true;
        }
        _completed?.Invoke(this);
    }
}
