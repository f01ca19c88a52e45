using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Code.Tests;

/// <summary>
/// Checks that the client's basic folders, such as "Core" and "Data", don't use classes of the game's features.
/// "layers.txt" lists the remaining uses and may only become shorter.
/// </summary>
public sealed class LayerTests
{
    private static readonly string[] s_lowerFolders = ["Core", "Data", "Net", "Resources", "Ui"];

    private static readonly string s_client = Path.Combine(Project.Root, "src/Movra.Game");

    [Fact]
    public void Lower_folders_do_not_use_features()
    {
        var (client, allowlist) = (Project.Compile("Movra.Game"), new Allowlist("layers.txt"));
        var errors = client.SyntaxTrees.Where(IsLower).AsParallel().SelectMany(FindFeatures).AsSequential().Distinct()
            .OrderBy(static use => use, StringComparer.Ordinal)
            .Where(use => !allowlist.Has(use.Split(' ')[0], use.Split(' ')[1]))
            .Select(static use => $"{use.Replace(" ", " uses the feature class ", StringComparison.Ordinal)}").ToList();
        errors.AddRange(allowlist.UnneededLines);
        Assert.True(errors.Count == 0, string.Join('\n', errors));

        IEnumerable<string> FindFeatures(SyntaxTree tree)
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
        s_lowerFolders.Contains(Path.GetRelativePath(s_client, tree.FilePath).Split(Path.DirectorySeparatorChar)[0]);
}
