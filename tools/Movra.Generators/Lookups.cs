namespace Movra.Generators;

/// <summary>
/// Follows names from where code writes them to where a child of that name has to be: <c>SceneObject.Need</c>. Every
/// helper between the two is understood by its own code.
/// </summary>
internal sealed class Lookups
{
    private const string Root = "Need";
    private readonly Dictionary<string, GameType> _types;
    private readonly ILookup<string, Method> _extensions;

    public Lookups(IEnumerable<TypePart> parts)
    {
        _types = parts.GroupBy(static part => part.Name)
            .ToDictionary(static type => type.Key, static type => new GameType(type));
        _extensions = _types.Values.SelectMany(static type => type.All).Where(static method => method.IsExtension)
            .ToLookup(static method => method.Name);
        Follow();
    }

    /// <summary>The children that each class needs below its object, with the component that they must have.</summary>
    public IEnumerable<(string Type, string Child, string? Kind, bool IsOwn)> All =>
        from type in _types.Values
        where !type.IsAbstract
        let handedOn = HandedOn(type)
        from method in Reached(type)
        from need in method.Needs
        where !need.DependsOnCaller || (need.Child.Text is not null && handedOn.Contains(method.Name))
        select (type.Name, need.Child.Text!, need.Kind == method.TypeParameter ? null : need.Kind,
            need.Scope == SymbolicValue.Own);

    // Whatever calls a method that looks for a child which it is told looks for one itself.
    private void Follow()
    {
        var callers = (
            from type in _types.Values
            from method in type.All
            from call in method.Calls
            select (Type: type, Method: method, Call: call)).ToLookup(static use => use.Call.Name);
        var open = new Queue<string>([Root]);
        while (open.TryDequeue(out var name))
            foreach (var (type, method, call) in callers[name])
            {
                var isNews = false;
                foreach (var need in NeedsOf(type, call).ToList())
                    isNews |= method.Needs.Add(need) && need.DependsOnCaller;
                if (isNews && !open.Contains(method.Name))
                    open.Enqueue(method.Name);
            }
    }

    private IEnumerable<Need> NeedsOf(GameType type, Call call)
    {
        if (call is { Name: Root, Arguments: [var children] })
            return from child in children.Select(word => Resolve(type, word)) where child.IsName select new Need(
                call.Scope, child, call.Next);
        return
            from target in Targets(type, call)
            from need in target.Method.Needs
            where need.DependsOnCaller
            let kind = need.Kind is not null && need.Kind == target.Method.TypeParameter
                ? call.Kind
                : need.Kind ?? (target.Method.IsExpressionBodied ? call.Next : null)
            from scope in Given(need.Scope, target.Before)
            from child in Given(need.Child, target.Before).Select(word => Resolve(type, word))
            where child.IsName
            select new Need(scope.Text is null || scope == SymbolicValue.Own ? scope : SymbolicValue.Unknown, child,
                kind);

        // The object before the dot is the first argument of an extension.
        IEnumerable<SymbolicValue> Given(SymbolicValue word, int before) =>
            word.Parameter < 0 ? [word]
            : word.Parameter < before ? [call.Scope]
            : word.Parameter - before < call.Arguments.Length ? call.Arguments[word.Parameter - before]
            : [];
    }

    private IEnumerable<(Method Method, int Before)> Targets(GameType type, Call call)
    {
        var owner = call.Target is null ? null : call.Target == "" ? type : _types.GetValueOrDefault(call.Target);
        foreach (var at in Line(owner))
            if (at.Methods[call.Name].Where(method => method.Takes(call.Arguments.Length))
                .ToList() is { Count: > 0 } own)
                return own.Select(static method => (method, 0));
        return _extensions[call.Name].Where(method => method.Takes(call.Arguments.Length + 1))
            .Select(static method => (method, 1));
    }

    private SymbolicValue Resolve(GameType type, SymbolicValue word)
    {
        if (word.Text is not ['$', .. var name])
            return word;
        var dot = name.IndexOf('.');
        var owner = dot < 0 ? type : _types.GetValueOrDefault(name[..dot]);
        return Line(owner).Select(at => at.Texts.GetValueOrDefault(name[(dot + 1)..]))
            .FirstOrDefault(static text => text is not null) is { } known
            ? new SymbolicValue(known) : SymbolicValue.Unknown;
    }

    // Methods that a list calls for each of its rows, or anybody else who is given them.
    private HashSet<string> HandedOn(GameType type) =>
    [
        .. from at in Line(type)
           from method in at.All
           from call in method.Calls
           from words in call.Arguments
           from word in words
           where word.Text is ['$', ..]
           select word.Text!.Substring(1),
    ];

    // The helpers of its bases that a class doesn't use ask nothing of it.
    private HashSet<Method> Reached(GameType type)
    {
        var line = Line(type).ToList();
        var reached = line.SelectMany(at => at.All.Where(method => at == type || !method.IsHelper)).ToHashSet();
        var open = new Queue<Method>(reached);
        while (open.TryDequeue(out var method))
            foreach (var helper in line.SelectMany(at => method.Names.SelectMany(name => at.Methods[name])))
                if (reached.Add(helper))
                    open.Enqueue(helper);
        return reached;
    }

    private IEnumerable<GameType> Line(GameType? type)
    {
        for (var at = type; at is not null; at = at.Base is null ? null : _types.GetValueOrDefault(at.Base))
            yield return at;
    }
}
