namespace Movra.Engine.Tweens;

public enum TweenRepeat
{
    Once,

    /// <summary>From the start again, endlessly.</summary>
    Loop,

    /// <summary>There and back, endlessly.</summary>
    PingPong,
}
