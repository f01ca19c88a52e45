namespace Movra.Game.Tests.Core;

public class TimeSequenceTests : HostTest
{
    [Fact]
    public void Actions_run_in_order_of_their_delays_and_are_delayed_by_pauses()
    {
        var sequence = new SceneObject("s").AddComponent<TimeSequence>();
        var fired = new List<string>();
        foreach (var delay in new[] { 0.5f, 0.2f, 2 })
            sequence.AddDelayedAction(delay, delay, (data, index) => fired.Add($"{data}#{index}"));
        sequence.Begin();
        Host.Run(1);
        Assert.Equal(["0.2#0", "0.5#1"], fired);

        sequence.Pause();
        Host.Run(3);
        sequence.Resume();
        Host.Run(0.9f);
        Assert.Equal(2, fired.Count);
        Host.Run(0.2f);
        Assert.Equal("2#2", fired[^1]);
    }

    [Fact]
    public void Actions_can_be_added_from_a_callback()
    {
        var sequence = new SceneObject("s").AddComponent<DynamicTimeSequence>();
        var fired = new List<object?>();
        sequence.AddTimedAction(0.5f, "a", data =>
        {
            fired.Add(data);
            sequence.AddTimedAction(1, "c", fired.Add);
        });
        sequence.AddTimedAction(0.5f, "b", fired.Add);
        Assert.Equal(0.5f, sequence[1]!.time);
        Assert.Null(sequence[2]);
        Host.Run(2);

        Assert.Equal(["b", "a", "c"], fired);
    }
}
