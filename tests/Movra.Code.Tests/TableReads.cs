using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

/// <summary>Finds out which tables the code reads each column from.</summary>
internal sealed class TableReads(DataFlow flow)
{
    private readonly Dictionary<ISymbol, HashSet<string>?> _known = new(SymbolEqualityComparer.Default);

    /// <summary>Returns all reads of a column, each with the tables that the row can come from.</summary>
    public IEnumerable<(Text Column, IReadOnlySet<string> Tables)> Find()
    {
        var calls =
            from call in flow.Calls
            where call.TargetMethod.ContainingType.Name is "JsonTree" or "JsonTreeEx" or "JsonTrees"
                && call.TargetMethod.Name
                    is ['G', 'e', 't', ..] or "SubTree" or "At" or "Tree" or "Text" or "Long" or "Int" or "Double"
            select (call.Instance ?? call.Arguments[0].Value,
                call.Arguments.FirstOrDefault(static argument => argument.Parameter?.Name == "path")?.Value);
        var indexers = flow.IndexerReads.Select(static place => (place.Instance!, place.Arguments[0].Value));
        foreach (var (tree, path) in calls.Concat(indexers!))
        {
            var column = DataFlow.PatternOf(path);
            if (column.Any(char.IsLetter) && TablesOf(tree) is { Count: > 0 } tables)
                yield return (new Text(column, path!.Syntax), tables);
        }
    }

    // Returns the tables that a value can come from, or null if it can also come from elsewhere.
    private HashSet<string>? TablesOf(IOperation? value)
    {
        var tables = new HashSet<string>();
        foreach (var part in flow.PossibleValues(value))
        {
            if (part.ConstantValue is { HasValue: true, Value: null }
                || part is IPropertyReferenceOperation { Property.Name: "Empty" })
                continue;
            if (TablesOfPart(part) is not { } found)
                return null;
            tables.UnionWith(found);
        }
        return tables;
    }

    private HashSet<string>? TablesOfPart(IOperation part)
    {
        switch (part)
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
                for (var at = part.Parent; at is not null; at = at.Parent)
                {
                    if (at is IConditionalAccessOperation access
                        && access.WhenNotNull.Syntax.Span.Contains(part.Syntax.Span))
                        return TablesOf(access.Operation);
                    if (at is IConditionalAccessOperation outer && outer.Operation.Syntax == part.Syntax)
                        return TablesOf(outer.Operation);
                }
                return null;
            case IPropertyReferenceOperation { Property.ContainingType.Name: "GameTables", Arguments: [var name] }:
                return name.Value.ConstantValue.Value is string own ? [own] : null;
            case IPropertyReferenceOperation { Property: { IsIndexer: true } or { ContainingType.Name: "KeyValuePair" } } o:
                return TablesOf(o.Instance);
            case ILocalReferenceOperation or IParameterReferenceOperation or IFieldReferenceOperation
                or IPropertyReferenceOperation { Arguments.Length: 0 }:
                return TablesOfSymbol(DataFlow.ReferencedSymbol(part)!);
            default:
                return null;
        }
    }

    private HashSet<string>? TablesOfSymbol(ISymbol symbol)
    {
        if (_known.TryGetValue(symbol, out var known))
            return known;
        // Ends the recursion for variables that depend on themselves.
        _known[symbol] = [];
        HashSet<string>? tables = [];
        var values = flow.AssignedValues(symbol).ToList();
        foreach (var value in values)
        {
            if (TablesOf(value) is not { } found)
            {
                tables = null;
                break;
            }
            tables.UnionWith(found);
        }
        return _known[symbol] = values.Count == 0 ? null : tables;
    }
}
