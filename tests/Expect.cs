namespace Movra;

internal static class Expect
{
    /// <summary>
    /// Fails if there are any errors, and lists them in full. Assert.Empty would only show the beginnings of five.
    /// </summary>
    public static void None(IEnumerable<string> errors)
    {
        var message = string.Join('\n', errors);
        Assert.True(message.Length == 0, message);
    }
}
