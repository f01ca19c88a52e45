namespace Movra.Generators;

/// <summary>A member or local function with what it calls.</summary>
internal sealed class Method
{
    public required string Name { get; init; }

    public required string[] Parameters { get; init; }

    public string? TypeParameter { get; init; }

    /// <summary>How many arguments may be left out.</summary>
    public int Optional { get; init; }

    /// <summary>Whether the last parameter takes any number of arguments.</summary>
    public bool IsVariadic { get; init; }

    public bool IsExtension { get; init; }

    /// <summary>Whether it runs only when other code names it.</summary>
    public bool IsHelper { get; init; }

    /// <summary>Whether it does nothing but to give what it finds.</summary>
    public bool IsExpressionBodied { get; init; }

    public required List<Call> Calls { get; init; }

    /// <summary>Every name in the code, so those of the helpers that it uses.</summary>
    public required HashSet<string> Names { get; init; }

    public HashSet<Need> Needs { get; } = [];

    public bool Takes(int arguments) =>
        arguments >= Parameters.Length - Optional && (IsVariadic || arguments <= Parameters.Length);
}
