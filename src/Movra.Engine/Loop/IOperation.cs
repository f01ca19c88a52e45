namespace Movra.Engine;

/// <summary>An operation that takes some time. A coroutine can yield the operation to wait for its end.</summary>
public interface IOperation
{
    bool IsDone { get; }
}
