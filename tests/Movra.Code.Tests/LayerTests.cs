using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Code.Tests;

/// <summary>
/// The client's lower folders know no features. "layers.txt" has those that they know still; it may only shrink.
/// </summary>
public sealed class LayerTests
{
    private static readonly string[] s_lower = ["Core", "Data", "Net", "Resources", "Ui"];

    private static readonly string s_client = Path.Combine(Project.Root, "src/Movra.Game");

    [Fact]
    public void Lower_folders_know_no_features()
    {
        var (client, allowlist) = (Project.Compile("Movra.Game"), new Allowlist("layers.txt"));
        var faults = client.SyntaxTrees.Where(IsLower).AsParallel().SelectMany(Features).AsSequential().Distinct()
            .OrderBy(static use => use, StringComparer.Ordinal)
            .Where(use => !allowlist.Has(use.Split(' ')[0], use.Split(' ')[1]))
            .Select(static use => $"{use.Replace(" ", " names the feature ", StringComparison.Ordinal)}").ToList();
        faults.AddRange(allowlist.Unneeded);
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        IEnumerable<string> Features(SyntaxTree tree)
        {
            var model = client.GetSemanticModel(tree);
            return tree.GetRoot().DescendantNodes().OfType<SimpleNameSyntax>()
                .Select(name => model.GetSymbolInfo(name).Symbol as INamedTypeSymbol)
                .Where(static type => type is { DeclaringSyntaxReferences.Length: > 0 }
                    && !type.DeclaringSyntaxReferences.Any(static part => IsLower(part.SyntaxTree)))
                .Select(type => $"{Path.GetRelativePath(s_client, tree.FilePath).Replace('\\', '/')} {type!.Name}");
        }
    }

    private static bool IsLower(SyntaxTree tree) =>
        s_lower.Contains(Path.GetRelativePath(s_client, tree.FilePath).Split(Path.DirectorySeparatorChar)[0]);
}
