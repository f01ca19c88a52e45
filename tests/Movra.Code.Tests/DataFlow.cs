using System.Collections.Concurrent;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

/// <summary>
/// Traces where strings and JSON trees come from, through variables, fields, parameters and return values.
/// </summary>
internal sealed partial class DataFlow
{
    // Methods of collections that return elements of the collection.
    private static readonly HashSet<string> s_elementMethods =
    [
        "Where", "OrderBy", "OrderByDescending", "Skip", "Take", "Reverse", "Distinct", "ToList", "ToArray", "First",
        "FirstOrDefault", "Last", "LastOrDefault", "ElementAt", "ElementAtOrDefault", "GetValueOrDefault", "Find",
    ];

    private readonly ConcurrentDictionary<ISymbol, ConcurrentBag<IOperation>> _assignedValues = new(
        SymbolEqualityComparer.Default);

    // Variables that receive an element of a tuple. They are resolved after all code has been read, because the tuple
    // can come from anywhere in the code.
    private readonly ConcurrentBag<(IOperation Name, IOperation Tuple, int Index)> _tupleReads = [];

    public ConcurrentBag<IInvocationOperation> Calls { get; } = [];

    /// <summary>All reads through an indexer, such as row["name"].</summary>
    public ConcurrentBag<IPropertyReferenceOperation> IndexerReads { get; } = [];

    /// <summary>
    /// All strings in the code, with <see cref="CodeString.Wildcard"/> for parts that are only known at run time.
    /// </summary>
    public ConcurrentBag<string> Literals { get; } = [];

    /// <summary>All variables, parameters and members for which a value is known.</summary>
    public ICollection<ISymbol> AssignedSymbols => _assignedValues.Keys;

    public DataFlow(CSharpCompilation code)
    {
        Parallel.ForEach(code.SyntaxTrees, tree =>
        {
            var model = code.GetSemanticModel(tree);
            foreach (var node in tree.GetRoot().DescendantNodes(n => !IsBody(n)).Where(IsBody))
            {
                if (model.GetOperation(node) is { } body)
                    ReadBody(body, OwnerOf(model, node));
            }
        });
        var unpacked = _tupleReads.AsParallel()
            .Select(tupleRead => (tupleRead.Name, FindTupleElements(tupleRead.Tuple, tupleRead.Index))).ToList();
        foreach (var (name, values) in unpacked)
            values.ForEach(value => Assign(name, value));
    }

    public IEnumerable<IOperation> FindAssignedValues(ISymbol symbol) =>
        _assignedValues.TryGetValue(symbol, out var values) ? values : [];

    /// <summary>
    /// Returns the symbol under which the values of related symbols are collected. For a parameter of an override, this
    /// is the parameter of the base method.
    /// </summary>
    public static ISymbol DefinitionOf(ISymbol symbol)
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

    /// <summary>Returns all expressions that can provide a value: constants, variables and calls.</summary>
    public IEnumerable<IOperation> FindPossibleValues(IOperation? value) => value switch
    {
        null => [],
        { ConstantValue: { HasValue: true } } => [value],
        IConversionOperation o => FindPossibleValues(o.Operand),
        IParenthesizedOperation o => FindPossibleValues(o.Operand),
        IConditionalOperation o => FindPossibleValues(o.WhenTrue).Concat(FindPossibleValues(o.WhenFalse)),
        ICoalesceOperation o => FindPossibleValues(o.Value).Concat(FindPossibleValues(o.WhenNull)),
        ISwitchExpressionOperation o => o.Arms.SelectMany(arm => FindPossibleValues(arm.Value)),
        ICollectionExpressionOperation or IArrayCreationOperation => GetElements(value).SelectMany(FindPossibleValues),
        ISpreadOperation o => FindPossibleValues(o.Operand),
        IArrayElementReferenceOperation o => FindPossibleValues(o.ArrayReference),
        IPropertyReferenceOperation { Property.IsIndexer: true,
            Instance: { } collection } when IsCollection(collection.Type) =>
            FindPossibleValues(collection),
        IInvocationOperation { TargetMethod: var method } o
            when s_elementMethods.Contains(method.Name) && IsCollection(method.ContainingType) =>
            FindPossibleValues(o.Instance ?? o.Arguments[0].Value)
                .Concat(FindPossibleValues(
                    o.Arguments.FirstOrDefault(static given => given.Parameter?.Name == "defaultValue")?.Value)),
        IObjectCreationOperation { Initializer: { } given } o when IsCollection(o.Type) =>
            given.Initializers.SelectMany(entry => FindPossibleValues(entry switch
            {
                IInvocationOperation { Arguments: [.., var last] } => last.Value,
                IAssignmentOperation set => set.Value,
                _ => null,
            })),
        IAssignmentOperation o => FindPossibleValues(o.Value),
        IConditionalAccessOperation o => FindPossibleValues(o.WhenNotNull),
        IFieldReferenceOperation { Field: { ContainingType.IsTupleType: true } field, Instance: { } tuple } =>
            FindTupleElements(tuple, field.ContainingType.TupleElements.IndexOf(field)).SelectMany(FindPossibleValues),
        _ => [value],
    };

    /// <summary>
    /// Returns the element at the given index of each tuple that a value can be, or the value itself if it can't be a
    /// tuple.
    /// </summary>
    private List<IOperation> FindTupleElements(IOperation value, int index)
    {
        var tuples = value.Type?.Name.Contains("Dictionary") == true ? [] : FindTuples(value, 4).Distinct().ToList();
        return tuples.Count == 0 ? [value] : [.. tuples.Select(tuple => tuple.Elements[index])];
    }

    // Finds the tuples that a value can be. Stops at JSON trees, which contain no tuples.
    private IEnumerable<ITupleOperation> FindTuples(IOperation value, int depth) =>
        FindPossibleValues(value).SelectMany(possibleValue =>
        possibleValue is ITupleOperation tuple ? [tuple]
        : depth > 0
            && GetReferencedSymbol(possibleValue) is { ContainingType.Name: not ("JsonTreeEx" or "JsonTrees") } source
            ? FindAssignedValues(source).SelectMany(assigned => FindTuples(assigned, depth - 1))
        : Enumerable.Empty<ITupleOperation>());

    public static IEnumerable<IOperation> GetElements(IOperation list) => list switch
    {
        ICollectionExpressionOperation o => o.Elements,
        IArrayCreationOperation { Initializer: { } initializer } => initializer.ElementValues,
        _ => [],
    };

    private static bool IsBody(SyntaxNode node) => node is BaseMethodDeclarationSyntax or AccessorDeclarationSyntax
        or ArrowExpressionClauseSyntax or EqualsValueClauseSyntax or PrimaryConstructorBaseTypeSyntax;

    private static ISymbol? OwnerOf(SemanticModel model, SyntaxNode node) => node switch
    {
        BaseMethodDeclarationSyntax => model.GetDeclaredSymbol(node),
        AccessorDeclarationSyntax => (model.GetDeclaredSymbol(node) as IMethodSymbol)?.AssociatedSymbol,
        ArrowExpressionClauseSyntax => model.GetDeclaredSymbol(node.Parent!),
        _ => null,
    };

    private void ReadBody(IOperation body, ISymbol? owner)
    {
        foreach (var operation in body.DescendantsAndSelf())
        {
            switch (operation)
            {
                case ILiteralOperation { ConstantValue.Value: string text }:
                    Literals.Add(text);
                    AddIfWhole(operation);
                    break;
                case IInterpolatedStringOperation:
                case IBinaryOperation { OperatorKind: BinaryOperatorKind.Add, Type.SpecialType: SpecialType.System_String }:
                    Literals.Add(PatternOf(operation));
                    AddIfWhole(operation);
                    break;
                case IArgumentOperation { Parent: IPropertyReferenceOperation indexer } argument
                    when IsAssigned(indexer) && indexer.Property.SetMethod is { } setter:
                    AddValue(setter.Parameters[indexer.Arguments.IndexOf(argument)], argument.Value);
                    break;
                case IArgumentOperation { Parameter: { } parameter } argument:
                    AddValue(parameter, argument.Value);
                    if (parameter is { ContainingSymbol.Name: ".ctor", ContainingType: { IsRecord: true } record }
                        && record.GetMembers(parameter.Name).OfType<IPropertySymbol>().FirstOrDefault() is { } member)
                        AddValue(member, argument.Value);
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
                    AddValue(variable.Symbol, initial.Value);
                    break;
                case IFieldInitializerOperation initial:
                    foreach (var field in initial.InitializedFields)
                        AddValue(field, initial.Value);
                    break;
                case IPropertyInitializerOperation initial:
                    foreach (var property in initial.InitializedProperties)
                        AddValue(property, initial.Value);
                    break;
                case IForEachLoopOperation loop:
                    Assign(loop.LoopControlVariable, loop.Collection);
                    break;
                case IIsPatternOperation match:
                    foreach (var pattern in match.Pattern.DescendantsAndSelf())
                    {
                        if (pattern is IDeclarationPatternOperation { DeclaredSymbol: { } local })
                            AddValue(local, match.Value);
                        else if (pattern is IRecursivePatternOperation { DeclaredSymbol: { } named })
                            AddValue(named, match.Value);
                    }
                    break;
                case IReturnOperation { ReturnedValue: { } value }:
                    if (FindReturningMember(operation, owner) is { } method)
                        AddValue(method, value);
                    break;
            }
            if (operation is IInvocationOperation call)
            {
                Calls.Add(call);
                AddCollectionCall(call);
            }
            else if (operation is IPropertyReferenceOperation { Property.IsIndexer: true } indexer
                && !IsAssigned(indexer))
                IndexerReads.Add(indexer);
        }
    }

    private void AddCollectionCall(IInvocationOperation call)
    {
        if (!IsCollection(call.TargetMethod.ContainingType) || call.Arguments is not [.., var last])
            return;
        if (call is { TargetMethod.Name: "Add", Instance: { } collection })
            Assign(collection, last.Value);
        else if (call is { TargetMethod.Name: "TryGetValue", Instance: { } dictionary })
            Assign(last.Value, dictionary);
        // A function that is passed to a collection's method receives the elements of the collection.
        foreach (var argument in call.Arguments)
        {
            if ((argument.Value as IDelegateCreationOperation)?.Target
                is IAnonymousFunctionOperation { Symbol.Parameters: [var element, ..] })
                AddValue(element, call.Instance ?? call.Arguments[0].Value);
        }
    }

    private static bool IsAssigned(IOperation target) => target.Parent switch
    {
        IAssignmentOperation assignment => assignment.Target == target,
        ITupleOperation tuple => IsAssigned(tuple),
        _ => false,
    };

    private static ISymbol? FindReturningMember(IOperation o, ISymbol? owner)
    {
        for (var ancestor = o.Parent; ancestor is not null; ancestor = ancestor.Parent)
        {
            if (ancestor is ILocalFunctionOperation local)
                return local.Symbol;
            if (ancestor is IAnonymousFunctionOperation)
                return null;
        }
        return owner;
    }

    private void Assign(IOperation? target, IOperation value)
    {
        switch (target)
        {
            case ITupleOperation names:
                for (var index = 0; index < names.Elements.Length; index++)
                    _tupleReads.Add((names.Elements[index], value, index));
                break;
            case IDeclarationExpressionOperation declared: Assign(declared.Expression, value); break;
            case IVariableDeclaratorOperation variable: AddValue(variable.Symbol, value); break;
            case ILocalReferenceOperation o: AddValue(o.Local, value); break;
            case IFieldReferenceOperation o: AddValue(o.Field, value); break;
            case IPropertyReferenceOperation o: AddValue(o.Property, value); break;
            case IParameterReferenceOperation o: AddValue(o.Parameter, value); break;
        }
    }

    private void AddValue(ISymbol symbol, IOperation? value)
    {
        if (value is not null)
            _assignedValues.GetOrAdd(DefinitionOf(symbol), _ => []).Add(value);
    }

    public static ISymbol? GetReferencedSymbol(IOperation o) => o switch
    {
        ILocalReferenceOperation r => r.Local,
        IParameterReferenceOperation r => DefinitionOf(r.Parameter),
        IFieldReferenceOperation r => DefinitionOf(r.Field),
        IPropertyReferenceOperation { Arguments.Length: 0 } r => DefinitionOf(r.Property),
        IInvocationOperation r => DefinitionOf(r.TargetMethod),
        _ => null,
    };
}
