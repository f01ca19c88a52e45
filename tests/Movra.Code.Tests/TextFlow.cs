using System.Collections.Concurrent;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

/// <summary>Where texts and trees come from: through variables, fields, parameters and results.</summary>
internal sealed class TextFlow
{
    private readonly ConcurrentDictionary<ISymbol, ConcurrentBag<IOperation>> _into = new(SymbolEqualityComparer.Default);

    public ConcurrentBag<IInvocationOperation> Calls { get; } = [];

    /// <summary>Every text that the code names.</summary>
    public ConcurrentBag<string> Literals { get; } = [];

    /// <summary>Names that are set or read between brackets.</summary>
    public ConcurrentBag<string> Keys { get; } = [];

    /// <summary>All that something is handed to.</summary>
    public ICollection<ISymbol> Targets => _into.Keys;

    public TextFlow(CSharpCompilation code) => Parallel.ForEach(code.SyntaxTrees, tree =>
    {
        var model = code.GetSemanticModel(tree);
        foreach (var node in tree.GetRoot().DescendantNodes(n => !IsBody(n)).Where(IsBody))
        {
            if (model.GetOperation(node) is { } body)
                Read(body, Owner(model, node));
        }
    });

    public IEnumerable<IOperation> IntoOf(ISymbol symbol) => _into.TryGetValue(symbol, out var values) ? values : [];

    /// <summary>One symbol for all that is the same thing: a parameter and those of its overrides.</summary>
    private static ISymbol Common(ISymbol symbol)
    {
        if (symbol is IParameterSymbol { ContainingSymbol: IMethodSymbol method } parameter)
        {
            while (method.OverriddenMethod is { } overridden)
                method = overridden;
            method = method.PartialDefinitionPart ?? method;
            return method.OriginalDefinition.Parameters.ElementAtOrDefault(parameter.Ordinal) ?? symbol;
        }
        return symbol.OriginalDefinition;
    }

    /// <summary>The parts that a value is one of: constants, references, calls.</summary>
    public static IEnumerable<IOperation> Parts(IOperation? value) => value switch
    {
        null => [],
        { ConstantValue: { HasValue: true } } => [value],
        IConversionOperation o => Parts(o.Operand),
        IParenthesizedOperation o => Parts(o.Operand),
        IConditionalOperation o => Parts(o.WhenTrue).Concat(Parts(o.WhenFalse)),
        ICoalesceOperation o => Parts(o.Value).Concat(Parts(o.WhenNull)),
        ISwitchExpressionOperation o => o.Arms.SelectMany(arm => Parts(arm.Value)),
        ICollectionExpressionOperation o => o.Elements.SelectMany(Parts),
        ISpreadOperation o => Parts(o.Operand),
        IArrayCreationOperation o => o.Initializer?.ElementValues.SelectMany(Parts) ?? [],
        IArrayElementReferenceOperation o => Parts(o.ArrayReference),
        IAssignmentOperation o => Parts(o.Value),
        IConditionalAccessOperation o => Parts(o.WhenNotNull),
        IFieldReferenceOperation { Field.ContainingType.IsTupleType: true, Instance: { } tuple } => Parts(tuple),
        _ => [value],
    };

    private static bool IsBody(SyntaxNode node) => node is BaseMethodDeclarationSyntax or AccessorDeclarationSyntax
        or ArrowExpressionClauseSyntax or EqualsValueClauseSyntax or PrimaryConstructorBaseTypeSyntax;

    private static ISymbol? Owner(SemanticModel model, SyntaxNode node) => node switch
    {
        BaseMethodDeclarationSyntax => model.GetDeclaredSymbol(node),
        AccessorDeclarationSyntax => (model.GetDeclaredSymbol(node) as IMethodSymbol)?.AssociatedSymbol,
        ArrowExpressionClauseSyntax => model.GetDeclaredSymbol(node.Parent!),
        _ => null,
    };

    private void Read(IOperation body, ISymbol? owner)
    {
        foreach (var o in body.DescendantsAndSelf())
        {
            switch (o)
            {
                case ILiteralOperation { ConstantValue.Value: string text }:
                    Literals.Add(text);
                    break;
                case IInterpolatedStringOperation:
                case IBinaryOperation { OperatorKind: BinaryOperatorKind.Add, Type.SpecialType: SpecialType.System_String }:
                    Literals.Add(Pattern(o));
                    break;
                case IArgumentOperation { Parameter: { } parameter } argument:
                    Add(parameter, argument.Value);
                    break;
                case ISimpleAssignmentOperation assignment:
                    Assign(assignment.Target, assignment.Value);
                    break;
                case ICoalesceAssignmentOperation assignment:
                    Assign(assignment.Target, assignment.Value);
                    break;
                case IDeconstructionAssignmentOperation assignment:
                    Assign(assignment.Target, assignment.Value);
                    break;
                case IVariableDeclaratorOperation { Initializer: { } initial } variable:
                    Add(variable.Symbol, initial.Value);
                    break;
                case IFieldInitializerOperation initial:
                    foreach (var field in initial.InitializedFields)
                        Add(field, initial.Value);
                    break;
                case IPropertyInitializerOperation initial:
                    foreach (var property in initial.InitializedProperties)
                        Add(property, initial.Value);
                    break;
                case IForEachLoopOperation loop:
                    Assign(loop.LoopControlVariable, loop.Collection);
                    break;
                case IIsPatternOperation match:
                    foreach (var pattern in match.Pattern.DescendantsAndSelf())
                    {
                        if (pattern is IDeclarationPatternOperation { DeclaredSymbol: { } local })
                            Add(local, match.Value);
                        else if (pattern is IRecursivePatternOperation { DeclaredSymbol: { } named })
                            Add(named, match.Value);
                    }
                    break;
                case IReturnOperation { ReturnedValue: { } value }:
                    if (Returning(o, owner) is { } method)
                        Add(method, value);
                    break;
            }
            if (o is IInvocationOperation call)
                Calls.Add(call);
            else if (o is IPropertyReferenceOperation { Property.IsIndexer: true, Arguments: [var key] })
                Keys.Add(Pattern(key.Value));
        }
    }

    private static ISymbol? Returning(IOperation o, ISymbol? owner)
    {
        for (var at = o.Parent; at is not null; at = at.Parent)
        {
            if (at is ILocalFunctionOperation local)
                return local.Symbol;
            if (at is IAnonymousFunctionOperation)
                return null;
        }
        return owner;
    }

    private void Assign(IOperation? target, IOperation value)
    {
        switch (target)
        {
            case ITupleOperation names when Parts(value).ToList() is [ITupleOperation values]:
                foreach (var (name, part) in names.Elements.Zip(values.Elements))
                    Assign(name, part);
                break;
            case ITupleOperation names:
                foreach (var name in names.Elements)
                    Assign(name, value);
                break;
            case IDeclarationExpressionOperation declared: Assign(declared.Expression, value); break;
            case IVariableDeclaratorOperation variable: Add(variable.Symbol, value); break;
            case ILocalReferenceOperation o: Add(o.Local, value); break;
            case IFieldReferenceOperation o: Add(o.Field, value); break;
            case IPropertyReferenceOperation o: Add(o.Property, value); break;
            case IParameterReferenceOperation o: Add(o.Parameter, value); break;
        }
    }

    private void Add(ISymbol symbol, IOperation? value)
    {
        if (value is not null)
            _into.GetOrAdd(Common(symbol), _ => []).Add(value);
    }

    public static ISymbol? Reference(IOperation o) => o switch
    {
        ILocalReferenceOperation r => r.Local,
        IParameterReferenceOperation r => Common(r.Parameter),
        IFieldReferenceOperation r => Common(r.Field),
        IPropertyReferenceOperation { Arguments.Length: 0 } r => Common(r.Property),
        IInvocationOperation r => Common(r.TargetMethod),
        _ => null,
    };

    public static string Pattern(IOperation? o) => o switch
    {
        { ConstantValue: { HasValue: true, Value: string text } } => text,
        IInterpolatedStringOperation s => string.Concat(s.Parts.Select(Pattern)),
        IInterpolatedStringTextOperation s => Pattern(s.Text),
        IBinaryOperation { OperatorKind: BinaryOperatorKind.Add } s => Pattern(s.LeftOperand) + Pattern(s.RightOperand),
        IConversionOperation c => Pattern(c.Operand),
        IParenthesizedOperation c => Pattern(c.Operand),
        _ => $"{Text.Any}",
    };
}
