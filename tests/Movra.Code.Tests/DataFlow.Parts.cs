using System.Collections.Concurrent;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

// Texts that are put together from others.
internal sealed partial class DataFlow
{
    /// <summary>Texts that aren't a part of a longer one.</summary>
    public ConcurrentBag<IOperation> Whole { get; } = [];

    /// <summary>A text as far as the code tells it.</summary>
    public static string Pattern(IOperation? o) => string.Concat(PartsOfText(o).Select(Shown));

    private static string Shown(IOperation? part) =>
        part?.ConstantValue is { HasValue: true, Value: string text } ? text : $"{Text.Any}";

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

    /// <summary>The longer texts that each text can become a part of, by its place.</summary>
    public ILookup<SyntaxNode, string> FindLonger() => Whole.AsParallel()
        .SelectMany(whole =>
        {
            var parts = PartsOfText(whole).ToList();
            return from place in Enumerable.Range(0, parts.Count)
                where parts.Count > 1 && parts[place] is not ILiteralOperation
                from given in Constants(parts[place]!, 4)
                let longer = parts.Select((part, at) => Shown(at == place ? given : part))
                select (given.Syntax, Text: string.Concat(longer));
        })
        .ToLookup(static part => part.Syntax, static part => part.Text);

    private IEnumerable<IOperation> Constants(IOperation value, int steps) => Parts(value).SelectMany(part =>
        part is ILiteralOperation ? [part]
        : steps > 0 && Reference(part) is { ContainingType.Name: not ("JsonTree" or "JsonTreeEx" or "JsonTrees") } source
            ? AssignedValues(source).SelectMany(given => Constants(given, steps - 1))
        : Enumerable.Empty<IOperation>());

    private void AddWhole(IOperation text)
    {
        var parent = text.Parent;
        while (parent is IConversionOperation or IParenthesizedOperation)
            parent = parent.Parent;
        if (parent is not (IInterpolationOperation or IInterpolatedStringTextOperation
            or IBinaryOperation { OperatorKind: BinaryOperatorKind.Add }))
            Whole.Add(text);
    }
}
