namespace Movra.Generators;

/// <summary>A method call that may look for a child object.</summary>
/// <param name="Target">The name before the dot. It is "" if there is none, or only <c>this</c> or <c>base</c>, and
/// null for any other expression.</param>
/// <param name="Scope">The object whose children the method searches.</param>
/// <param name="TypeArgument">The type argument of the call, or null.</param>
/// <param name="ComponentArgument">The type argument of a <c>Need</c> that follows this call: the component that the
/// child must have.</param>
internal sealed record Call(string Name, string? Target, SymbolicValue Scope, string? TypeArgument,
    string? ComponentArgument, SymbolicValue[][] Arguments);
