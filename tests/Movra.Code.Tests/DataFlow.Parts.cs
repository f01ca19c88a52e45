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
    /// Returns the value of a string expression, with <see cref="CodeString.Wildcard"/> for every part that is only
    /// known at
    /// run time.
    /// </summary>
    public static string PatternOf(IOperation? expression) => string.Concat(PartsOfText(expression).Select(ToPattern));

    private static string ToPattern(IOperation? part) =>
        part?.ConstantValue is { HasValue: true, Value: string text } ? text : $"{CodeString.Wildcard}";

    private static IEnumerable<IOperation?> PartsOfText(IOperation? expression) => expression switch
    {
        { ConstantValue.HasValue: true } => [expression],
        IInterpolatedStringOperation s => s.Parts.SelectMany(PartsOfText),
        IInterpolatedStringTextOperation s => PartsOfText(s.Text),
        IInterpolationOperation s => PartsOfText(s.Expression),
        IBinaryOperation { OperatorKind: BinaryOperatorKind.Add, Type.SpecialType: SpecialType.System_String } s =>
            PartsOfText(s.LeftOperand).Concat(PartsOfText(s.RightOperand)),
        IConversionOperation c => PartsOfText(c.Operand),
        IParenthesizedOperation c => PartsOfText(c.Operand),
        _ => [expression],
    };

    /// <summary>
    /// Returns the longer strings that each string constant can become part of. The key is the constant's syntax node.
    /// </summary>
    public ILookup<SyntaxNode, string> FindLongerStrings() => WholeStrings.AsParallel()
        .SelectMany(whole =>
        {
            var parts = PartsOfText(whole).ToList();
            return from index in Enumerable.Range(0, parts.Count)
                where parts.Count > 1 && parts[index] is not ILiteralOperation
                from constant in FindConstants(parts[index]!, 4)
                let longer = parts.Select((part, i) => ToPattern(i == index ? constant : part))
                select (constant.Syntax, Text: string.Concat(longer));
        })
        .ToLookup(static part => part.Syntax, static part => part.Text);

    private IEnumerable<IOperation> FindConstants(IOperation value, int depth) =>
        FindPossibleValues(value).SelectMany(possibleValue =>
        possibleValue is ILiteralOperation ? [possibleValue]
        : depth > 0 && GetReferencedSymbol(possibleValue) is
            { ContainingType.Name: not ("JsonTree" or "JsonTreeEx" or "JsonTrees") } source
            ? FindAssignedValues(source).SelectMany(assigned => FindConstants(assigned, depth - 1))
        : Enumerable.Empty<IOperation>());

    private void AddIfWhole(IOperation expression)
    {
        var parent = expression.Parent;
        while (parent is IConversionOperation or IParenthesizedOperation)
            parent = parent.Parent;
        if (parent is not (IInterpolationOperation or IInterpolatedStringTextOperation
            or IBinaryOperation { OperatorKind: BinaryOperatorKind.Add }))
            WholeStrings.Add(expression);
    }
}
