using System.Collections.Concurrent;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

/// <summary>Where texts and trees come from: through variables, fields, parameters and results.</summary>
internal sealed partial class DataFlow
{
    // What they give was in what they are called on.
    private static readonly HashSet<string> s_passing =
    [
        "Where", "OrderBy", "OrderByDescending", "Skip", "Take", "Reverse", "Distinct", "ToList", "ToArray", "First",
        "FirstOrDefault", "Last", "LastOrDefault", "ElementAt", "ElementAtOrDefault", "GetValueOrDefault", "Find",
    ];

    private readonly ConcurrentDictionary<ISymbol, ConcurrentBag<IOperation>> _into = new(
        SymbolEqualityComparer.Default);

    // What is taken out of tuples, which can come from anywhere.
    private readonly ConcurrentBag<(IOperation Name, IOperation Tuple, int Place)> _unpacked = [];

    public ConcurrentBag<IInvocationOperation> Calls { get; } = [];

    /// <summary>What is read between brackets.</summary>
    public ConcurrentBag<IPropertyReferenceOperation> Indexed { get; } = [];

    /// <summary>Every text that the code names.</summary>
    public ConcurrentBag<string> Literals { get; } = [];

    /// <summary>All that something is handed to.</summary>
    public ICollection<ISymbol> Targets => _into.Keys;

    public DataFlow(CSharpCompilation code)
    {
        Parallel.ForEach(code.SyntaxTrees, tree =>
        {
            var model = code.GetSemanticModel(tree);
            foreach (var node in tree.GetRoot().DescendantNodes(n => !IsBody(n)).Where(IsBody))
            {
                if (model.GetOperation(node) is { } body)
                    Read(body, Owner(model, node));
            }
        });
        var unpacked = _unpacked.AsParallel().Select(taken => (taken.Name, Unpack(taken.Tuple, taken.Place))).ToList();
        foreach (var (name, values) in unpacked)
            values.ForEach(value => Assign(name, value));
    }

    public IEnumerable<IOperation> AssignedValues(ISymbol symbol) =>
        _into.TryGetValue(symbol, out var values) ? values : [];

    /// <summary>One symbol for all that is the same thing: a parameter and those of its overrides.</summary>
    public static ISymbol Common(ISymbol symbol)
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

    private static bool IsCollection(ITypeSymbol? type) =>
        type is IArrayTypeSymbol or { Name: "ReadOnlySpan" or "Span" or "Enumerable" }
            || $"{type?.ContainingNamespace}".StartsWith("System.Collections", StringComparison.Ordinal);

    /// <summary>The parts that a value is one of: constants, references, calls.</summary>
    public IEnumerable<IOperation> Parts(IOperation? value) => value switch
    {
        null => [],
        { ConstantValue: { HasValue: true } } => [value],
        IConversionOperation o => Parts(o.Operand),
        IParenthesizedOperation o => Parts(o.Operand),
        IConditionalOperation o => Parts(o.WhenTrue).Concat(Parts(o.WhenFalse)),
        ICoalesceOperation o => Parts(o.Value).Concat(Parts(o.WhenNull)),
        ISwitchExpressionOperation o => o.Arms.SelectMany(arm => Parts(arm.Value)),
        ICollectionExpressionOperation or IArrayCreationOperation => Elements(value).SelectMany(Parts),
        ISpreadOperation o => Parts(o.Operand),
        IArrayElementReferenceOperation o => Parts(o.ArrayReference),
        IPropertyReferenceOperation { Property.IsIndexer: true, Instance: { } many } when IsCollection(many.Type) =>
            Parts(many),
        IInvocationOperation { TargetMethod: var method } o
            when s_passing.Contains(method.Name) && IsCollection(method.ContainingType) =>
            Parts(o.Instance ?? o.Arguments[0].Value)
                .Concat(Parts(
                    o.Arguments.FirstOrDefault(static given => given.Parameter?.Name == "defaultValue")?.Value)),
        IObjectCreationOperation { Initializer: { } given } o when IsCollection(o.Type) =>
            given.Initializers.SelectMany(entry => Parts(entry switch
            {
                IInvocationOperation { Arguments: [.., var last] } => last.Value,
                IAssignmentOperation set => set.Value,
                _ => null,
            })),
        IAssignmentOperation o => Parts(o.Value),
        IConditionalAccessOperation o => Parts(o.WhenNotNull),
        IFieldReferenceOperation { Field: { ContainingType.IsTupleType: true } field, Instance: { } tuple } =>
            Unpack(tuple, field.ContainingType.TupleElements.IndexOf(field)).SelectMany(Parts),
        _ => [value],
    };

    /// <summary>What stands at one place of the tuples that a value can be; the value itself if it is none.</summary>
    private List<IOperation> Unpack(IOperation value, int place)
    {
        var tuples = value.Type?.Name.Contains("Dictionary") == true ? [] : Tuples(value, 4).Distinct().ToList();
        return tuples.Count == 0 ? [value] : [.. tuples.Select(tuple => tuple.Elements[place])];
    }

    // A tree's own members are no tuples of the code.
    private IEnumerable<ITupleOperation> Tuples(IOperation value, int steps) => Parts(value).SelectMany(part =>
        part is ITupleOperation tuple ? [tuple]
        : steps > 0 && Reference(part) is { ContainingType.Name: not ("JsonTreeEx" or "JsonTrees") } source
            ? AssignedValues(source).SelectMany(given => Tuples(given, steps - 1))
        : Enumerable.Empty<ITupleOperation>());

    public static IEnumerable<IOperation> Elements(IOperation list) => list switch
    {
        ICollectionExpressionOperation o => o.Elements,
        IArrayCreationOperation { Initializer: { } given } => given.ElementValues,
        _ => [],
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
                    AddWhole(o);
                    break;
                case IInterpolatedStringOperation:
                case IBinaryOperation { OperatorKind: BinaryOperatorKind.Add, Type.SpecialType: SpecialType.System_String }:
                    Literals.Add(Pattern(o));
                    AddWhole(o);
                    break;
                case IArgumentOperation { Parent: IPropertyReferenceOperation place } argument
                    when IsSet(place) && place.Property.SetMethod is { } setter:
                    Add(setter.Parameters[place.Arguments.IndexOf(argument)], argument.Value);
                    break;
                case IArgumentOperation { Parameter: { } parameter } argument:
                    Add(parameter, argument.Value);
                    if (parameter is { ContainingSymbol.Name: ".ctor", ContainingType: { IsRecord: true } record }
                        && record.GetMembers(parameter.Name).OfType<IPropertySymbol>().FirstOrDefault() is { } own)
                        Add(own, argument.Value);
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
            {
                Calls.Add(call);
                FollowCollection(call);
            }
            else if (o is IPropertyReferenceOperation { Property.IsIndexer: true } place && !IsSet(place))
                Indexed.Add(place);
        }
    }

    private void FollowCollection(IInvocationOperation call)
    {
        if (!IsCollection(call.TargetMethod.ContainingType) || call.Arguments is not [.., var last])
            return;
        if (call is { TargetMethod.Name: "Add", Instance: { } filled })
            Assign(filled, last.Value);
        else if (call is { TargetMethod.Name: "TryGetValue", Instance: { } asked })
            Assign(last.Value, asked);
        // A function that is run over many is given one of them.
        foreach (var argument in call.Arguments)
        {
            if ((argument.Value as IDelegateCreationOperation)?.Target
                is IAnonymousFunctionOperation { Symbol.Parameters: [var one, ..] })
                Add(one, call.Instance ?? call.Arguments[0].Value);
        }
    }

    private static bool IsSet(IOperation place) => place.Parent switch
    {
        IAssignmentOperation assignment => assignment.Target == place,
        ITupleOperation tuple => IsSet(tuple),
        _ => false,
    };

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
            case ITupleOperation names:
                for (var place = 0; place < names.Elements.Length; place++)
                    _unpacked.Add((names.Elements[place], value, place));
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
}
