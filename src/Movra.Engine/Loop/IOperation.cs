namespace Movra.Engine;

/// <summary>Work under way that a step routine can wait for by yielding it.</summary>
public interface IOperation
{
    bool IsDone { get; }
}
