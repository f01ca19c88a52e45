using Microsoft.CodeAnalysis;

namespace Movra.Code.Tests;

/// <summary>What the client's code names, by what it is the name of.</summary>
internal sealed class NameUses
{
    private readonly TextFlow _flow;
    private readonly Dictionary<ISymbol, HashSet<NameKind>> _kinds = new(SymbolEqualityComparer.Default);

    public NameUses(TextFlow flow)
    {
        _flow = flow;
        Spread();
        Names = [.. from target in _kinds
            from part in flow.IntoOf(target.Key).SelectMany(TextFlow.Parts)
            let value = TextFlow.Pattern(part).ReplaceLineEndings(" ")
            where value.Any(char.IsLetter)
            select (new Text(value, part.Syntax), target.Value)];
    }

    /// <summary>Names with all that they may be the name of.</summary>
    public IReadOnlyList<(Text Name, HashSet<NameKind> Kinds)> Names { get; }

    /// <summary>What a parameter or setting of the game's own bases is the name of; all others follow from them.</summary>
    private static NameKind? KindOf(ISymbol symbol)
    {
        if (symbol is IPropertySymbol)
        {
            if (symbol is { Name: "Name", ContainingType.Name: "EngineObject" })
                return NameKind.Created;
            var content = symbol.GetAttributes()
                .FirstOrDefault(static attribute => attribute.AttributeClass!.Name == "NamesContentAttribute");
            return content?.ConstructorArguments[0].Value is 0 ? NameKind.Sprite : null;
        }
        if (symbol is not IParameterSymbol { ContainingSymbol: IMethodSymbol method })
            return null;
        return (method.ContainingType.Name, method.Name, symbol.Name) switch
        {
            ("JsonTree", ['G', 'e', 't', ..] or "IsSubJsonTree" or "HaveOwnValue" or "ContainsKey" or "TryGetValue", "path" or "key")
                => NameKind.Value,
            ("JsonTree", ['S', 'e', 't', ..] or ['F', 'a', 's', 't', ..] or ['A', 'd', 'd', ..], "path" or "key") => NameKind.Written,
            ("LocalizationMgr", "Get" or "Exists", "key") => NameKind.Text,
            ("ConfigManager", "GetConfig", "scriptName") => NameKind.Table,
            ("EventController", ['F', 'i', 'r', 'e', ..], "name") => NameKind.Fired,
            ("EventController", _, "name") => NameKind.Heard,
            ("ZubBridge", _, "method") => NameKind.Action,
            ("SceneObject", "Find" or "FindDeep" or "Need", "path") => NameKind.Child,
            ("SceneObject", ".ctor", "name") => NameKind.Created,
            ("UIMgr", "ShowUI" or "ShowUIAsync", "name") or ("UIMgr", "OnEvent", "uiname") => NameKind.Screen,
            ("UIMgr", "OnEvent", "eventName") => NameKind.Method,
            _ => null,
        };
    }

    // What a variable is handed on to tells what its own texts are.
    private void Spread()
    {
        var open = new Queue<ISymbol>();
        foreach (var target in _flow.Targets)
        {
            if (KindOf(target) is not { } kind)
                continue;
            _kinds[target] = [kind];
            open.Enqueue(target);
        }
        while (open.TryDequeue(out var target))
        {
            foreach (var source in _flow.IntoOf(target).SelectMany(TextFlow.Parts).Select(TextFlow.Reference))
            {
                // Values that were read from data may be anything, and the name of an object doesn't tell its use.
                if (source is null || KindOf(source) is not null
                    || source.ContainingType?.Name is "JsonTree" or "PropController" or "ID_Count")
                    continue;
                if (!_kinds.TryGetValue(source, out var kinds))
                    _kinds[source] = kinds = [];
                var known = kinds.Count;
                kinds.UnionWith(_kinds[target]);
                if (kinds.Count > known)
                    open.Enqueue(source);
            }
        }
    }
}
