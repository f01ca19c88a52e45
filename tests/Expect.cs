namespace Movra;

internal static class Expect
{
    /// <summary>Fails with all that was found, where xunit would show the beginnings of five.</summary>
    public static void None(IEnumerable<string> faults)
    {
        var all = string.Join('\n', faults);
        Assert.True(all.Length == 0, all);
    }
}
