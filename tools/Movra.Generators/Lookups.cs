namespace Movra.Generators;

/// <summary>
/// Finds the names of the child objects that code needs. These are the texts that end up as an argument of
/// <c>SceneObject.Need</c>, either directly or through any number of helper methods.
/// </summary>
internal sealed class Lookups
{
    private const string NeedMethod = "Need";
    private readonly Dictionary<string, ClassInfo> _types;
    private readonly ILookup<string, Method> _extensions;

    public Lookups(IEnumerable<TypePart> parts)
    {
        _types = parts.GroupBy(static part => part.Name)
            .ToDictionary(static type => type.Key, static type => new ClassInfo(type));
        _extensions = _types.Values.SelectMany(static type => type.AllMethods).Where(static method => method.IsExtension)
            .ToLookup(static method => method.Name);
        PropagateNeeds();
    }

    /// <summary>
    /// The child objects that each class needs, with the component that each child must have. <c>IsOwn</c> is true for
    /// children of the component's own object.
    /// </summary>
    public IEnumerable<(string Type, string Child, string? Component, bool IsOwn)> NeededChildren =>
        from type in _types.Values
        where !type.IsAbstract
        let passedMethods = PassedMethods(type)
        from method in UsedMethods(type)
        from need in method.Needs
        where !need.DependsOnCaller || (need.Child.Text is not null && passedMethods.Contains(method.Name))
        select (type.Name, need.Child.Text!, need.Component == method.TypeParameter ? null : need.Component,
            need.Scope == SymbolicValue.Own);

    // Passes the needs of methods on to their callers. If the name of a child is a parameter of a method, each caller
    // that provides the name needs that child.
    private void PropagateNeeds()
    {
        var callers = (
            from type in _types.Values
            from method in type.AllMethods
            from call in method.Calls
            select (Type: type, Method: method, Call: call)).ToLookup(static use => use.Call.Name);
        var pending = new Queue<string>([NeedMethod]);
        while (pending.TryDequeue(out var name))
            foreach (var (type, method, call) in callers[name])
            {
                var hasNewNeeds = false;
                foreach (var need in NeedsOf(type, call).ToList())
                    hasNewNeeds |= method.Needs.Add(need) && need.DependsOnCaller;
                if (hasNewNeeds && !pending.Contains(method.Name))
                    pending.Enqueue(method.Name);
            }
    }

    private IEnumerable<Need> NeedsOf(ClassInfo type, Call call)
    {
        if (call is { Name: NeedMethod, Arguments: [var children] })
            return from child in children.Select(word => Resolve(type, word)) where child.CanBeName select new Need(
                call.Scope, child, call.ComponentArgument);
        return
            from target in FindCalled(type, call)
            from need in target.Method.Needs
            where need.DependsOnCaller
            let kind = need.Component is not null && need.Component == target.Method.TypeParameter
                ? call.TypeArgument
                : need.Component ?? (target.Method.IsExpressionBodied ? call.ComponentArgument : null)
            from scope in ArgumentsFor(need.Scope, target.Before)
            from child in ArgumentsFor(need.Child, target.Before).Select(word => Resolve(type, word))
            where child.CanBeName
            select new Need(scope.Text is null || scope == SymbolicValue.Own ? scope : SymbolicValue.Unknown, child,
                kind);

        // If the method is an extension, its first argument is the object before the dot.
        IEnumerable<SymbolicValue> ArgumentsFor(SymbolicValue word, int before) =>
            word.Parameter < 0 ? [word]
            : word.Parameter < before ? [call.Scope]
            : word.Parameter - before < call.Arguments.Length ? call.Arguments[word.Parameter - before]
            : [];
    }

    private IEnumerable<(Method Method, int Before)> FindCalled(ClassInfo type, Call call)
    {
        var owner = call.Target is null ? null : call.Target == "" ? type : _types.GetValueOrDefault(call.Target);
        foreach (var at in WithBaseTypes(owner))
            if (at.Methods[call.Name].Where(method => method.Accepts(call.Arguments.Length))
                .ToList() is { Count: > 0 } own)
                return own.Select(static method => (method, 0));
        return _extensions[call.Name].Where(method => method.Accepts(call.Arguments.Length + 1))
            .Select(static method => (method, 1));
    }

    private SymbolicValue Resolve(ClassInfo type, SymbolicValue value)
    {
        if (value.Text is not ['$', .. var name])
            return value;
        var dot = name.IndexOf('.');
        var owner = dot < 0 ? type : _types.GetValueOrDefault(name[..dot]);
        return WithBaseTypes(owner).Select(at => at.TextFields.GetValueOrDefault(name[(dot + 1)..]))
            .FirstOrDefault(static text => text is not null) is { } known
            ? new SymbolicValue(known) : SymbolicValue.Unknown;
    }

    // Returns the names of methods that are passed as arguments, for example to a list that calls a method for each
    // row.
    private HashSet<string> PassedMethods(ClassInfo type) =>
    [
        .. from at in WithBaseTypes(type)
           from method in at.AllMethods
           from call in method.Calls
           from words in call.Arguments
           from word in words
           where word.Text is ['$', ..]
           select word.Text!.Substring(1),
    ];

    // Returns the methods that a class uses. Leaves out unused helpers of its base classes, because the class doesn't
    // need their children.
    private HashSet<Method> UsedMethods(ClassInfo type)
    {
        var ancestry = WithBaseTypes(type).ToList();
        var used = ancestry.SelectMany(at => at.AllMethods.Where(method => at == type || !method.IsHelper)).ToHashSet();
        var pending = new Queue<Method>(used);
        while (pending.TryDequeue(out var method))
            foreach (var helper in ancestry.SelectMany(at => method.Names.SelectMany(name => at.Methods[name])))
                if (used.Add(helper))
                    pending.Enqueue(helper);
        return used;
    }

    private IEnumerable<ClassInfo> WithBaseTypes(ClassInfo? type)
    {
        for (var at = type; at is not null; at = at.Base is null ? null : _types.GetValueOrDefault(at.Base))
            yield return at;
    }
}
