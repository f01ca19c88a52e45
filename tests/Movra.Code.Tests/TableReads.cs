using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

/// <summary>Tells which tables a tree of the client can only come from.</summary>
internal sealed class TableReads(TextFlow flow)
{
    private readonly Dictionary<ISymbol, HashSet<string>?> _known = new(SymbolEqualityComparer.Default);

    /// <summary>Reads by a constant name, each with the tables that it can meet.</summary>
    public IEnumerable<(Text Column, IReadOnlySet<string> Tables)> Find()
    {
        foreach (var call in flow.Calls.Where(static call => call.TargetMethod.ContainingType.Name is "JsonTree" or "JsonTreeEx"))
        {
            if (call.TargetMethod.Name is not (['G', 'e', 't', ..] or "Branch"))
                continue;
            var path = call.Arguments.FirstOrDefault(static argument => argument.Parameter?.Name == "path")?.Value;
            var tree = call.Instance ?? call.Arguments[0].Value;
            if (path?.ConstantValue.Value is string column && column.Length > 0 && TablesOf(tree) is { Count: > 0 } tables)
                yield return (new Text(column, path.Syntax), tables);
        }
    }

    // Null where it may come from elsewhere.
    private HashSet<string>? TablesOf(IOperation? value)
    {
        var tables = new HashSet<string>();
        foreach (var part in TextFlow.Parts(value))
        {
            if (part.ConstantValue is { HasValue: true, Value: null } || part is IPropertyReferenceOperation { Property.Name: "Empty" })
                continue;
            if (OfPart(part) is not { } found)
                return null;
            tables.UnionWith(found);
        }
        return tables;
    }

    private HashSet<string>? OfPart(IOperation part)
    {
        switch (part)
        {
            case IInvocationOperation call:
                return (call.TargetMethod.ContainingType.Name, call.TargetMethod.Name) switch
                {
                    ("ConfigManager", "GetConfig" or "Table" or "Row") =>
                        call.Arguments[0].Value.ConstantValue.Value is string table ? [table] : null,
                    ("JsonTree", "GetSubJsonTree" or "GetSubJsonTreeList") => TablesOf(call.Instance),
                    ("JsonTreeEx", "Branch" or "Branches") => TablesOf(call.Arguments[0].Value),
                    _ => null,
                };
            case IConditionalAccessInstanceOperation:
                for (var at = part.Parent; at is not null; at = at.Parent)
                {
                    if (at is IConditionalAccessOperation access && access.WhenNotNull.Syntax.Span.Contains(part.Syntax.Span))
                        return TablesOf(access.Operation);
                    if (at is IConditionalAccessOperation outer && outer.Operation.Syntax == part.Syntax)
                        return TablesOf(outer.Operation);
                }
                return null;
            case ILocalReferenceOperation or IFieldReferenceOperation or IPropertyReferenceOperation { Arguments.Length: 0 }:
                return OfSymbol(TextFlow.Reference(part)!);
            default:
                return null;
        }
    }

    private HashSet<string>? OfSymbol(ISymbol symbol)
    {
        if (_known.TryGetValue(symbol, out var known))
            return known;
        // Whoever comes here again is on his way round.
        _known[symbol] = [];
        HashSet<string>? tables = [];
        var values = flow.IntoOf(symbol).ToList();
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
