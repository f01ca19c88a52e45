using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

/// <summary>Finds out which tables the code reads each column from.</summary>
internal sealed class TableReads(DataFlow flow)
{
    private readonly Dictionary<ISymbol, HashSet<string>?> _tablesBySymbol = new(SymbolEqualityComparer.Default);

    /// <summary>Returns every column that the code reads, each with the tables that its row can come from.</summary>
    public IEnumerable<(CodeString Column, IReadOnlySet<string> Tables)> Find()
    {
        var calls =
            from call in flow.Calls
            where call.TargetMethod.ContainingType.Name is "JsonTree" or "JsonTreeEx" or "JsonTrees"
                && call.TargetMethod.Name
                    is ['G', 'e', 't', ..] or "SubTree" or "At" or "Tree" or "Text" or "Long" or "Int" or "Double"
            select (call.Instance ?? call.Arguments[0].Value,
                call.Arguments.FirstOrDefault(static argument => argument.Parameter?.Name == "path")?.Value);
        var indexers = flow.IndexerReads.Select(static read => (read.Instance!, read.Arguments[0].Value));
        foreach (var (tree, path) in calls.Concat(indexers!))
        {
            var column = DataFlow.PatternOf(path);
            if (column.Any(char.IsLetter) && TablesOf(tree) is { Count: > 0 } tables)
                yield return (new CodeString(column, path!.Syntax), tables);
        }
    }

    // Returns the tables that a value can come from, or null if it can also come from elsewhere.
    private HashSet<string>? TablesOf(IOperation? value)
    {
        var tables = new HashSet<string>();
        foreach (var possibleValue in flow.FindPossibleValues(value))
        {
            if (possibleValue.ConstantValue is { HasValue: true, Value: null }
                || possibleValue is IPropertyReferenceOperation { Property.Name: "Empty" })
                continue;
            if (TablesOfExpression(possibleValue) is not { } found)
                return null;
            tables.UnionWith(found);
        }
        return tables;
    }

    private HashSet<string>? TablesOfExpression(IOperation expression)
    {
        switch (expression)
        {
            case IInvocationOperation call:
                return (call.TargetMethod.ContainingType.Name, call.TargetMethod.Name) switch
                {
                    ("ConfigManager", "GetConfig" or "Table" or "Row") =>
                        call.Arguments[0].Value.ConstantValue.Value is string table ? [table] : null,
                    ("JsonTree", "GetSubJsonTree" or "GetSubJsonTreeList") => TablesOf(call.Instance),
                    ("JsonTreeEx", "SubTree" or "SubTrees") or ("JsonTrees", "At" or "Tree" or "Members")
                        => TablesOf(call.Arguments[0].Value),
                    _ => null,
                };
            case IConditionalAccessInstanceOperation:
                for (var ancestor = expression.Parent; ancestor is not null; ancestor = ancestor.Parent)
                {
                    if (ancestor is IConditionalAccessOperation access
                        && access.WhenNotNull.Syntax.Span.Contains(expression.Syntax.Span))
                        return TablesOf(access.Operation);
                    if (ancestor is IConditionalAccessOperation outer && outer.Operation.Syntax == expression.Syntax)
                        return TablesOf(outer.Operation);
                }
                return null;
            case IPropertyReferenceOperation { Property.ContainingType.Name: "GameTables", Arguments: [var name] }:
                return name.Value.ConstantValue.Value is string tableName ? [tableName] : null;
            case IPropertyReferenceOperation { Property: { IsIndexer: true } or { ContainingType.Name: "KeyValuePair" } } o:
                return TablesOf(o.Instance);
            case ILocalReferenceOperation or IParameterReferenceOperation or IFieldReferenceOperation
                or IPropertyReferenceOperation { Arguments.Length: 0 }:
                return TablesOfSymbol(DataFlow.GetReferencedSymbol(expression)!);
            default:
                return null;
        }
    }

    private HashSet<string>? TablesOfSymbol(ISymbol symbol)
    {
        if (_tablesBySymbol.TryGetValue(symbol, out var known))
            return known;
        // Ends the recursion for variables that depend on themselves.
        _tablesBySymbol[symbol] = [];
        HashSet<string>? tables = [];
        var values = flow.FindAssignedValues(symbol).ToList();
        foreach (var value in values)
        {
            if (TablesOf(value) is not { } found)
            {
                tables = null;
                break;
            }
            tables.UnionWith(found);
        }
        return _tablesBySymbol[symbol] = values.Count == 0 ? null : tables;
    }
}
