namespace Movra;

internal static class Expect
{
    /// <summary>
    /// Fails with a list of all faults. Assert.Empty would only show the beginnings of the first five.
    /// </summary>
    public static void None(IEnumerable<string> faults)
    {
        var all = string.Join('\n', faults);
        Assert.True(all.Length == 0, all);
    }
}
