using Microsoft.CodeAnalysis.CSharp;

namespace Movra.Code.Tests;

/// <summary>The code of one project, and the names in it.</summary>
internal sealed class Source
{
    public Source(string project)
    {
        Code = Project.Compile(project);
        Flow = new DataFlow(Code);
        Uses = new NameUses(Flow);
        WrittenNames = [.. NameIndex.SplitNames(NamesOf(NameKind.Written))];
    }

    public CSharpCompilation Code { get; }

    public DataFlow Flow { get; }

    public NameUses Uses { get; }

    /// <summary>The names in all paths to which the code writes values.</summary>
    public HashSet<string> WrittenNames { get; }

    public HashSet<string> NamesOf(NameKind kind) =>
        [.. Uses.Names.Where(name => name.Kinds.Contains(kind)).Select(static name => name.Name.Value)];
}
