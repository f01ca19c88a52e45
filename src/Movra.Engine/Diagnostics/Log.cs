namespace Movra.Engine;

/// <summary>The program's log. Never log a token, password or key.</summary>
public static class Log
{
    /// <summary>Raised for every entry, on the thread that logs it.</summary>
    public static event Action<LogSeverity, string>? Written;

    public static void Info(string text) => Write(LogSeverity.Info, text);

    public static void Warning(string text) => Write(LogSeverity.Warning, text);

    public static void Error(string text) => Write(LogSeverity.Error, text);

    public static void Exception(Exception e, object? source = null) =>
        Write(LogSeverity.Exception, source is null ? e.ToString() : $"{Describe(source)}: {e}");

    private static string Describe(object source) =>
        source is Component { Object: { } o } c ? $"{c.GetType().Name} on {o.Path}" : $"{source}";

    private static void Write(LogSeverity severity, string text) => Written?.Invoke(severity, text);
}
