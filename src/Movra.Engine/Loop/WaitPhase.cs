namespace Movra.Engine;

/// <summary>The points in a frame at which coroutines continue.</summary>
public enum WaitPhase
{
    Frame,
    FixedStep,
    EndOfFrame,
}
