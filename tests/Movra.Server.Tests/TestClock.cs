/*
 * Gives the server a clock that stands still until Time is set.
 */
namespace Movra.Server.Tests;

internal sealed class TestClock : TimeProvider
{
    public DateTimeOffset Time { get; set; } = new(2026, 3, 2, 12, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => Time;
}
