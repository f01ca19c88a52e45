using System.Reflection;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Movra.Code.Tests;

/// <summary>Reads and compiles the source code of the solution's projects.</summary>
internal static class Project
{
    public static string Root { get; } = typeof(Project).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(data => data.Key == "Root").Value!;

    /// <summary>The folder of the allowlists.</summary>
    public static string ListFolder { get; } = Path.Combine(Root, "tests/Movra.Code.Tests");

    public static List<SyntaxTree> Parse(string name) =>
        [.. Directory.GetFiles(Path.Combine(Root, "src", name), "*.cs", SearchOption.AllDirectories)
            .AsParallel().AsOrdered().Select(ParseFile)];

    public static CSharpCompilation Compile(string name)
    {
        var usings = Directory.GetFiles(
            Path.Combine(Root, "artifacts/obj", name), name + ".GlobalUsings.g.cs", SearchOption.AllDirectories);
        var references = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(file => Path.GetFileNameWithoutExtension(file) != name)
            .Select(static file => MetadataReference.CreateFromFile(file));
        var options = new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary);
        return CSharpCompilation.Create(name, Parse(name).Append(ParseFile(usings[0])), references, options);
    }

    /// <summary>Returns all string literals in the code of a project.</summary>
    public static HashSet<string> FindStrings(string project) => [.. Parse(project).AsParallel()
        .SelectMany(static tree => tree.GetRoot().DescendantTokens())
        .Where(static token => token.Kind() is SyntaxKind.StringLiteralToken or SyntaxKind.InterpolatedStringTextToken)
        .Select(static token => token.ValueText)];

    /// <summary>The definitions of the messages that client and server send to each other.</summary>
    public static IEnumerable<string> Schema =>
        Directory.GetFiles(Path.Combine(Root, "src/Movra.Protocol/Schema"), "*.proto").Select(File.ReadAllText);

    private static SyntaxTree ParseFile(string file) =>
        CSharpSyntaxTree.ParseText(
            File.ReadAllText(file), new CSharpParseOptions(LanguageVersion.Latest, DocumentationMode.None), file);
}
