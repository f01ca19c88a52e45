namespace Movra.Engine.Templates;

/// <summary>A problem in a template, and its position in the source.</summary>
public readonly record struct TemplateIssue(string File, int Line, string Text)
{
    public override string ToString() => $"{File}({Line}): {Text}";

    /// <summary>Logs the first problem of a file and the number of further ones, in one line.</summary>
    internal static void Log(IReadOnlyList<TemplateIssue> issues)
    {
        if (issues.Count > 0)
            Engine.Log.Error(issues.Count == 1 ? $"{issues[0]}" : $"{issues[0]} (and {issues.Count - 1} more)");
    }
}
