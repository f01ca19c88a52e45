namespace Movra.Generators;

/// <summary>A member or local function, with the calls that it makes.</summary>
internal sealed class Method
{
    public required string Name { get; init; }

    public required string[] Parameters { get; init; }

    public string? TypeParameter { get; init; }

    /// <summary>The number of arguments that can be left out.</summary>
    public int OptionalCount { get; init; }

    /// <summary>Whether the last parameter accepts any number of arguments.</summary>
    public bool IsVariadic { get; init; }

    public bool IsExtension { get; init; }

    /// <summary>Whether the method only runs if other code refers to it by name.</summary>
    public bool IsHelper { get; init; }

    /// <summary>Whether the method only returns the value of an expression.</summary>
    public bool IsExpressionBodied { get; init; }

    public required List<Call> Calls { get; init; }

    /// <summary>All names that the code mentions, including those of the helpers that it uses.</summary>
    public required HashSet<string> Names { get; init; }

    public HashSet<Need> Needs { get; } = [];

    public bool Accepts(int arguments) =>
        arguments >= Parameters.Length - OptionalCount && (IsVariadic || arguments <= Parameters.Length);
}
