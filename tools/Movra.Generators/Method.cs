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

    /// <summary>
    /// Whether the method is private, protected or static, and no override. A derived class may never call such a
    /// method.
    /// </summary>
    public bool IsHelper { get; init; }

    public bool IsExpressionBodied { get; init; }

    public required List<Call> Calls { get; init; }

    /// <summary>All names in the method's code, including those of the methods that it calls.</summary>
    public required HashSet<string> UsedNames { get; init; }

    public HashSet<Need> Needs { get; } = [];

    public bool Accepts(int arguments) =>
        arguments >= Parameters.Length - OptionalCount && (IsVariadic || arguments <= Parameters.Length);
}
