using System.Numerics;

namespace Movra.Engine.Navigation;

/// <summary>A question for a path, answered at the start of the next frame.</summary>
public sealed class PathRequest : IOperation
{
    private readonly List<Vector3> _path = [];
    private readonly Action<List<Vector3>> _find;
    private readonly Action<PathRequest>? _answered;

    internal PathRequest(Action<List<Vector3>> find, Action<PathRequest>? answered) =>
        (_find, _answered) = (find, answered);

    public bool IsDone { get; private set; }

    /// <summary>From the start on; empty when there is no way.</summary>
    public IReadOnlyList<Vector3> Points => _path;

    internal void Answer()
    {
        try
        {
            _find(_path);
        }
        finally
        {
            IsDone = true;
        }
        _answered?.Invoke(this);
    }
}
