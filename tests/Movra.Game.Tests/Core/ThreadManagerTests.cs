namespace Movra.Game.Tests.Core;

public class ThreadManagerTests : HostTest
{
    [Fact]
    public void Calls_run_on_the_main_thread_in_order_even_if_one_fails()
    {
        var calls = new List<string>();
        using var queued = new ManualResetEventSlim();
        ThreadManager.RunAsync(state =>
        {
            ThreadManager.RunOnMainThread(p =>
            {
                calls.Add($"{p} on {Environment.CurrentManagedThreadId}");
                ThreadManager.RunOnMainThread(_ => calls.Add("later"));
            }, state);
            ThreadManager.RunOnMainThread(_ => throw new InvalidOperationException());
            ThreadManager.RunOnMainThread(_ => calls.Add("third"));
            queued.Set();
            throw new FormatException();
        }, "parsed");
        Assert.True(queued.Wait(60_000));

        Host.RunFrame(0.01f);
        Assert.Equal([$"parsed on {Environment.CurrentManagedThreadId}", "third"], calls);
        Host.RunFrame(0.01f);
        Assert.Equal("later", calls[^1]);
        SpinWait.SpinUntil(() => Logged.Count == 2, 5000);
        Assert.Equal(2, Logged.Count);
    }
}
