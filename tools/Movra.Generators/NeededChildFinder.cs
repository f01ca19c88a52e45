namespace Movra.Generators;

/// <summary>
/// Finds the names of the child objects that code needs. These are the strings that reach <c>SceneObject.Need</c>,
/// either directly or through helper methods.
/// </summary>
internal sealed class NeededChildFinder
{
    private const string NeedMethod = "Need";
    private readonly Dictionary<string, ClassInfo> _types;
    private readonly ILookup<string, Method> _extensions;

    public NeededChildFinder(IEnumerable<TypePart> parts)
    {
        _types = parts.GroupBy(static part => part.Name)
            .ToDictionary(static type => type.Key, static type => new ClassInfo(type));
        _extensions = _types.Values.SelectMany(static type => type.AllMethods).Where(static method => method.IsExtension)
            .ToLookup(static method => method.Name);
        PropagateNeeds();
    }

    /// <summary>
    /// The child objects that each class needs. <c>Component</c> is the component that the child must have, or null.
    /// <c>IsOwn</c> is true if the class looks for the child in its own object, not in another one.
    /// </summary>
    public IEnumerable<(string Type, string Child, string? Component, bool IsOwn)> NeededChildren =>
        from type in _types.Values
        where !type.IsAbstract
        let passedIdentifiers = FindPassedIdentifiers(type)
        from method in UsedMethods(type)
        from need in method.Needs
        where !need.DependsOnCaller || (need.Child.Text is not null && passedIdentifiers.Contains(method.Name))
        select (type.Name, need.Child.Text!, need.Component == method.TypeParameter ? null : need.Component,
            need.Scope == SymbolicValue.Own);

    // Passes on needs that depend on a method's arguments to the method's callers. For example, if a method takes the
    // name of a child as a parameter, each caller needs the child whose name it passes.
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
            return
                from child in children.Select(value => ResolveConstant(type, value))
                where child.CanBeName
                select new Need(call.Scope, child, call.ComponentArgument);
        return
            from target in FindCalledMethods(type, call)
            from need in target.Method.Needs
            where need.DependsOnCaller
            let component = need.Component is not null && need.Component == target.Method.TypeParameter
                ? call.TypeArgument
                : need.Component ?? (target.Method.IsExpressionBodied ? call.ComponentArgument : null)
            from scope in ArgumentsFor(need.Scope, target.ReceiverCount)
            from child in ArgumentsFor(need.Child, target.ReceiverCount).Select(value => ResolveConstant(type, value))
            where child.CanBeName
            select new Need(scope.Text is null || scope == SymbolicValue.Own ? scope : SymbolicValue.Unknown, child,
                component);

        // Replaces a parameter with the values that the call passes for it. The first parameter of an extension method
        // is the object before the dot.
        IEnumerable<SymbolicValue> ArgumentsFor(SymbolicValue value, int receiverCount) =>
            value.Parameter < 0 ? [value]
            : value.Parameter < receiverCount ? [call.Scope]
            : value.Parameter - receiverCount < call.Arguments.Length ? call.Arguments[value.Parameter - receiverCount]
            : [];
    }

    private IEnumerable<(Method Method, int ReceiverCount)> FindCalledMethods(ClassInfo type, Call call)
    {
        var owner = call.Target is null ? null : call.Target == "" ? type : _types.GetValueOrDefault(call.Target);
        foreach (var declaringType in WithBaseTypes(owner))
            if (declaringType.Methods[call.Name].Where(method => method.Accepts(call.Arguments.Length))
                .ToList() is { Count: > 0 } matches)
                return matches.Select(static method => (method, 0));
        return _extensions[call.Name].Where(method => method.Accepts(call.Arguments.Length + 1))
            .Select(static method => (method, 1));
    }

    private SymbolicValue ResolveConstant(ClassInfo type, SymbolicValue value)
    {
        if (value.Text is not ['$', .. var name])
            return value;
        var dot = name.IndexOf('.');
        var owner = dot < 0 ? type : _types.GetValueOrDefault(name[..dot]);
        return WithBaseTypes(owner)
            .Select(declaringType => declaringType.StringFields.GetValueOrDefault(name[(dot + 1)..]))
            .FirstOrDefault(static text => text is not null) is { } known
            ? new SymbolicValue(known) : SymbolicValue.Unknown;
    }

    // Returns the names of all constants, variables and methods that the class passes as arguments. A method that is
    // passed may be called later, for example by a list for each row.
    private HashSet<string> FindPassedIdentifiers(ClassInfo type) =>
    [
        .. from declaringType in WithBaseTypes(type)
           from method in declaringType.AllMethods
           from call in method.Calls
           from values in call.Arguments
           from value in values
           where value.Text is ['$', ..]
           select value.Text!.Substring(1),
    ];

    // Returns the methods of a class and its base classes. Leaves out helpers of the base classes that nothing calls,
    // because the class doesn't need the children that they look for.
    private HashSet<Method> UsedMethods(ClassInfo type)
    {
        var ancestry = WithBaseTypes(type).ToList();
        var used = ancestry.SelectMany(declaringType =>
            declaringType.AllMethods.Where(method => declaringType == type || !method.IsHelper)).ToHashSet();
        var pending = new Queue<Method>(used);
        while (pending.TryDequeue(out var method))
            foreach (var helper in ancestry.SelectMany(declaringType =>
                method.UsedNames.SelectMany(name => declaringType.Methods[name])))
                if (used.Add(helper))
                    pending.Enqueue(helper);
        return used;
    }

    private IEnumerable<ClassInfo> WithBaseTypes(ClassInfo? type)
    {
        for (var current = type; current is not null; current = current.Base is null
            ? null : _types.GetValueOrDefault(current.Base))
            yield return current;
    }
}
