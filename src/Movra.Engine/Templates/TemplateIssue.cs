namespace Movra.Engine.Templates;

/// <summary>Something wrong in a template, with the place where it is written.</summary>
public readonly record struct TemplateIssue(string File, int Line, string Text)
{
    public override string ToString() => $"{File}({Line}): {Text}";

    /// <summary>One line for all that is wrong with a file.</summary>
    internal static void Log(IReadOnlyList<TemplateIssue> issues)
    {
        if (issues.Count > 0)
            Engine.Log.Error(issues.Count == 1 ? $"{issues[0]}" : $"{issues[0]} (and {issues.Count - 1} more)");
    }
}
