namespace Movra.Engine.Tweens;

public enum TweenRepeat
{
    Once,

    /// <summary>Starts again from the beginning, endlessly.</summary>
    Loop,

    /// <summary>Runs forwards and backwards in turn, endlessly.</summary>
    PingPong,
}
