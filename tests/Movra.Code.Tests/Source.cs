using Microsoft.CodeAnalysis.CSharp;

namespace Movra.Code.Tests;

/// <summary>One project's code, and the names in it.</summary>
internal sealed class Source
{
    public Source(string project)
    {
        Code = Project.Compile(project);
        Flow = new DataFlow(Code);
        Uses = new NameUses(Flow);
        Written = [.. NameIndex.SplitNames(Of(NameKind.Written))];
    }

    public CSharpCompilation Code { get; }

    public DataFlow Flow { get; }

    public NameUses Uses { get; }

    /// <summary>What values are stored under, step for step.</summary>
    public HashSet<string> Written { get; }

    public HashSet<string> Of(NameKind kind) =>
        [.. Uses.Names.Where(name => name.Kinds.Contains(kind)).Select(static name => name.Name.Value)];
}
