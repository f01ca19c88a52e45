using System.Collections.Concurrent;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

// Strings that are composed of several parts, by interpolation or by "+".
internal sealed partial class DataFlow
{
    /// <summary>All string expressions that aren't part of a longer one.</summary>
    public ConcurrentBag<IOperation> WholeStrings { get; } = [];

    /// <summary>
    /// Returns the value of a string expression, with <see cref="Text.Wildcard"/> for every part that is only known at
    /// run time.
    /// </summary>
    public static string PatternOf(IOperation? o) => string.Concat(PartsOfText(o).Select(ToPattern));

    private static string ToPattern(IOperation? part) =>
        part?.ConstantValue is { HasValue: true, Value: string text } ? text : $"{Text.Wildcard}";

    private static IEnumerable<IOperation?> PartsOfText(IOperation? o) => o switch
    {
        { ConstantValue.HasValue: true } => [o],
        IInterpolatedStringOperation s => s.Parts.SelectMany(PartsOfText),
        IInterpolatedStringTextOperation s => PartsOfText(s.Text),
        IInterpolationOperation s => PartsOfText(s.Expression),
        IBinaryOperation { OperatorKind: BinaryOperatorKind.Add, Type.SpecialType: SpecialType.System_String } s =>
            PartsOfText(s.LeftOperand).Concat(PartsOfText(s.RightOperand)),
        IConversionOperation c => PartsOfText(c.Operand),
        IParenthesizedOperation c => PartsOfText(c.Operand),
        _ => [o],
    };

    /// <summary>
    /// Returns the longer strings that each string constant can become part of. The key is the constant's syntax node.
    /// </summary>
    public ILookup<SyntaxNode, string> FindLongerStrings() => WholeStrings.AsParallel()
        .SelectMany(whole =>
        {
            var parts = PartsOfText(whole).ToList();
            return from place in Enumerable.Range(0, parts.Count)
                where parts.Count > 1 && parts[place] is not ILiteralOperation
                from given in FindConstants(parts[place]!, 4)
                let longer = parts.Select((part, at) => ToPattern(at == place ? given : part))
                select (given.Syntax, Text: string.Concat(longer));
        })
        .ToLookup(static part => part.Syntax, static part => part.Text);

    private IEnumerable<IOperation> FindConstants(IOperation value, int depth) =>
        PossibleValues(value).SelectMany(part =>
        part is ILiteralOperation ? [part]
        : depth > 0 && ReferencedSymbol(part) is { ContainingType.Name: not ("JsonTree" or "JsonTreeEx" or "JsonTrees") } source
            ? AssignedValues(source).SelectMany(given => FindConstants(given, depth - 1))
        : Enumerable.Empty<IOperation>());

    private void AddIfWhole(IOperation text)
    {
        var parent = text.Parent;
        while (parent is IConversionOperation or IParenthesizedOperation)
            parent = parent.Parent;
        if (parent is not (IInterpolationOperation or IInterpolatedStringTextOperation
            or IBinaryOperation { OperatorKind: BinaryOperatorKind.Add }))
            WholeStrings.Add(text);
    }
}
