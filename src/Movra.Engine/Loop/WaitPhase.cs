namespace Movra.Engine;

/// <summary>The points in a frame at which step routines continue.</summary>
public enum WaitPhase
{
    Frame,
    FixedStep,
    EndOfFrame,
}
