namespace Movra.Engine;

/// <summary>The points of a frame at which step routines go on.</summary>
public enum WaitPhase
{
    Frame,
    FixedStep,
    EndOfFrame,
}
