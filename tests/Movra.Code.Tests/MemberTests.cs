using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Movra.Code.Tests;

/// <summary>
/// "members.txt" lists members of the client that servers, content and other programs refer to by name. These members
/// must stay, whether anything here uses them or not. All other public members must be used.
/// </summary>
public sealed class MemberTests
{
    [Fact]
    public void Public_members_are_listed_or_used()
    {
        var listed = File.ReadLines(Path.Combine(Project.ListFolder, "members.txt"))
            .Where(static line => line.Length > 0 && line[0] != '#').Select(static line => line.Split(": "))
            .SelectMany(static line => line[1].Split(' ').Select(member => (Type: line[0], Member: member)))
            .ToHashSet();
        var files = new[] { "src", "tests", "tools" }
            .SelectMany(static folder =>
                Directory.GetFiles(Path.Combine(Project.Root, folder), "*.cs", SearchOption.AllDirectories))
            .AsParallel()
            .Select(static file => CSharpSyntaxTree.ParseText(File.ReadAllText(file), path: file)).ToList();
        var occurrenceCounts = files.AsParallel().SelectMany(static tree => tree.GetRoot().DescendantTokens())
            .Where(static token =>
                token.IsKind(SyntaxKind.IdentifierToken) || token.IsKind(SyntaxKind.StringLiteralToken))
            .GroupBy(static token => token.ValueText)
            .ToDictionary(static uses => uses.Key, static uses => uses.Count());
        var members = files.Where(static tree => tree.FilePath.Contains("/src/Movra.Game/", StringComparison.Ordinal))
            .SelectMany(static tree => tree.GetRoot().DescendantNodes().OfType<MemberDeclarationSyntax>())
            .SelectMany(FindPublicMembers).ToList();
        var declarationCounts = members.CountBy(static member => member.Member).ToDictionary();
        var existing = members.Select(static member => (member.Type, member.Member)).ToHashSet();

        // Methods with the attribute "Callable" are called by name.
        var callable = members.Where(static member => member.IsCallable)
            .Select(static member => member.Member).ToHashSet();
        var errors = listed.Where(member => !existing.Contains(member))
            .Select(static member => $"members.txt: {member.Type}.{member.Member} no longer exists")
            .Concat(members
                .Where(member =>
                    occurrenceCounts[member.Member] == declarationCounts[member.Member]
                        && !listed.Contains((member.Type, member.Member))
                        && !callable.Contains(member.Member)
                        && !Content.Values.Contains(member.Member) && !Content.Objects.Contains(member.Member))
                .Select(static member =>
                    $"{member.Position}: nothing uses {member.Type}.{member.Member}. "
                        + "Remove it, or list it in members.txt"))
            .Order(StringComparer.Ordinal).ToList();
        Assert.True(errors.Count == 0, string.Join('\n', errors));
    }

    private static IEnumerable<(string Type, string Member, string Position, bool IsCallable)> FindPublicMembers(
        MemberDeclarationSyntax member)
    {
        if (member.Parent is not TypeDeclarationSyntax type || member.Modifiers.Any(SyntaxKind.OverrideKeyword)
            || !(member.Modifiers.Any(SyntaxKind.PublicKeyword) || type is InterfaceDeclarationSyntax))
            return [];
        IEnumerable<string> names = member switch
        {
            MethodDeclarationSyntax method => [method.Identifier.ValueText],
            PropertyDeclarationSyntax property => [property.Identifier.ValueText],
            BaseFieldDeclarationSyntax field =>
                field.Declaration.Variables.Select(static variable => variable.Identifier.ValueText),
            _ => [],
        };
        var isCallable = member.AttributeLists.SelectMany(static list => list.Attributes)
            .Any(static attribute => $"{attribute.Name}" == "Callable");
        return names.Select(name => (type.Identifier.ValueText, name, CodeString.PositionOf(member), isCallable));
    }
}
