using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Operations;

namespace Movra.Code.Tests;

/// <summary>Finds the names among the strings in the code, and determines what each of them is the name of.</summary>
internal sealed class NameUses
{
    private static readonly HashSet<NameKind> s_written = [NameKind.Written];

    private readonly DataFlow _flow;
    private readonly Dictionary<ISymbol, HashSet<NameKind>> _kinds = new(SymbolEqualityComparer.Default);

    public NameUses(DataFlow flow)
    {
        _flow = flow;
        DeriveKinds();
        Names = [.. from target in _kinds
            from value in flow.FindAssignedValues(target.Key)
            from name in IsPairs(target.Key, value) ? NamesIn(value) : _flow.FindPossibleValues(value)
            let text = DataFlow.PatternOf(name).ReplaceLineEndings(" ")
            where text.Any(char.IsLetter)
            select (new CodeString(text, name.Syntax), IsPairs(target.Key, value) ? s_written : target.Value)];
        // Leaves strings unclassified that are used both to read and to write a value. Otherwise the write would prove
        // that the name exists.
        var known = Names.Where(static name => !name.Kinds.IsSupersetOf([NameKind.Value, NameKind.Written]))
            .Select(static name => name.Name.Node).ToHashSet();
        Unclassified = [.. from text in flow.WholeStrings
            where !known.Contains(text.Syntax)
            let value = DataFlow.PatternOf(text)
            where value.Count(char.IsLetter) > 1 && value.All(static c => char.IsAscii(c) && c > ' ')
            select new CodeString(value, text.Syntax)];
    }

    /// <summary>All names of a known kind. A name can have several kinds.</summary>
    public IReadOnlyList<(CodeString Name, HashSet<NameKind> Kinds)> Names { get; }

    /// <summary>
    /// Strings without a space whose kind is unknown, or that are used both to read and to write a value.
    /// </summary>
    public IReadOnlyList<CodeString> Unclassified { get; }

    /// <summary>The keys of texts, each with the number of values that the code passes for its placeholders.</summary>
    public IEnumerable<(CodeString Key, int Values)> FilledTexts =>
        from call in _flow.Calls
        from values in call.Arguments
        where values.ArgumentKind is ArgumentKind.ParamArray or ArgumentKind.ParamCollection
        from argument in call.Arguments
        where argument.Parameter is { } parameter && DataFlow.DefinitionOf(parameter) is { } definition
            && _kinds.TryGetValue(definition, out var kinds) && kinds.Overlaps([NameKind.Text, NameKind.Message])
        from key in _flow.FindPossibleValues(argument.Value)
        select (new CodeString(DataFlow.PatternOf(key), key.Syntax), DataFlow.GetElements(values.Value).Count());

    /// <summary>
    /// Returns the kind of names that a parameter or property of a basic class expects. <see cref="DeriveKinds"/>
    /// derives all other kinds from these.
    /// </summary>
    private static NameKind? FindBasicKind(ISymbol symbol)
    {
        if (symbol is IPropertySymbol)
        {
            if (symbol is { Name: "Name", ContainingType.Name: "EngineObject" })
                return NameKind.CreatedObject;
            var content = symbol.GetAttributes()
                .FirstOrDefault(static attribute => attribute.AttributeClass!.Name == "NamesContentAttribute");
            return content?.ConstructorArguments[0].Value is 0 ? NameKind.Sprite : null;
        }
        if (symbol is not IParameterSymbol { ContainingSymbol: IMethodSymbol or IPropertySymbol } parameter)
            return null;
        return (symbol.ContainingType.Name, parameter.ContainingSymbol.Name, symbol.Name) switch
        {
            ("JsonTrees", "Set" or "GetOrAdd", "path") or ("Player", "PushProperty", "path")
                or ("JsonObject", "Add", "propertyName") or ("JsonNode" or "JsonTree", "set_Item", _) =>
                    NameKind.Written,
            ("JsonTrees", _, "path") or ("JsonNode" or "JsonObject", _, "propertyName") => NameKind.Value,
            ("GameTables", "this[]", _) => NameKind.Table,
            ("ActionForm", "Text" or "Id" or "Int" or "Tree" or "File", "name") => NameKind.Field,
            ("RefusalException", ".ctor", "code") or ("Mailbox", "Notify", "key") or ("Reports", "Send", "key") => NameKind.Text,
            ("PropController", "SetPropertyChangeEventListener" or "SetPropertyChangeEventListenerNextFrameOnce", "path") =>
                NameKind.Value,
            // Setters also read the previous value, but their paths count as written only.
            ("PropController", ['S', 'e', 't', ..], "path") => NameKind.Written,
            ("PropController", _, "key") or ("TimerMgr" or "XSmartBehaviour", _, "name") or ("Log", _, _) =>
                NameKind.Private,
            ("JsonTree", ['G', 'e', 't', ..] or "IsSubJsonTree" or "HaveOwnValue" or "ContainsKey" or "TryGetValue"
                or "this[]", "path" or "key") => NameKind.Value,
            ("JsonTree", ['S', 'e', 't', ..] or ['F', 'a', 's', 't', ..] or ['A', 'd', 'd', ..], "path" or "key") =>
                NameKind.Written,
            ("JsonTree", "Create", _) => NameKind.Pairs,
            ("LocalizationMgr", "Get" or "Exists", "key") => NameKind.Text,
            ("ConfigManager", "GetConfig", "scriptName") => NameKind.Table,
            ("EventController", ['F', 'i', 'r', 'e', ..], "name") => NameKind.FiredEvent,
            ("EventController", _, "name") => NameKind.HandledEvent,
            ("ZubBridge", _, "method") => NameKind.Action,
            ("SceneObject", "Find" or "FindDeep" or "Need", "path") => NameKind.Child,
            ("SceneObject", ".ctor", "name") => NameKind.CreatedObject,
            ("UIMgr", "ShowUI" or "ShowUIAsync" or "FindUI" or "CloseUI", "name") or ("UIMgr", "OnEvent", "uiname") =>
                NameKind.Screen,
            ("UIMgr", "OnEvent", "eventName") => NameKind.Method,
            ("UIMgr", "PlaySound", "sound_name") => NameKind.Sound,
            ("UIMgr", _, "msg" or "message") => NameKind.Message,
            _ => null,
        };
    }

    // Gives each variable the kinds of the parameters that its value is passed to.
    private void DeriveKinds()
    {
        var pending = new Queue<ISymbol>();
        foreach (var target in _flow.AssignedSymbols)
        {
            if (FindBasicKind(target) is not { } kind)
                continue;
            _kinds[target] = [kind];
            pending.Enqueue(target);
        }
        while (pending.TryDequeue(out var target))
        {
            foreach (var value in _flow.FindAssignedValues(target))
            {
                var isPairs = IsPairs(target, value);
                foreach (var source in (isPairs ? NamesIn(value) : _flow.FindPossibleValues(value))
                    .Select(DataFlow.GetReferencedSymbol))
                {
                    // Skips values that were read from data, because they may be anything, and variables with a kind of
                    // their own.
                    if (source is null || FindBasicKind(source) is not null || (source is not IParameterSymbol
                        && source.ContainingType?.Name is "JsonTree" or "PropController" or "ID_Count"))
                        continue;
                    if (!_kinds.TryGetValue(source, out var kinds))
                        _kinds[source] = kinds = [];
                    var known = kinds.Count;
                    kinds.UnionWith(isPairs ? s_written : _kinds[target]);
                    if (kinds.Count > known)
                        pending.Enqueue(source);
                }
            }
        }
    }

    private bool IsPairs(ISymbol target, IOperation value) =>
        _kinds[target].Contains(NameKind.Pairs) && DataFlow.GetElements(value).Any();

    private IEnumerable<IOperation> NamesIn(IOperation pairs) =>
        DataFlow.GetElements(pairs).Where(static (_, index) => index % 2 == 0).SelectMany(_flow.FindPossibleValues);
}
