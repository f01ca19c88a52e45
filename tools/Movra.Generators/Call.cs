namespace Movra.Generators;

/// <summary>A method call that may look for a child object.</summary>
/// <param name="Target">The name before the dot. It is "" if there is none, and null for any other expression.</param>
/// <param name="Scope">The object whose children the method searches.</param>
/// <param name="Kind">The type argument, if any.</param>
/// <param name="Next">The type argument of a <c>Need</c> that follows this call. It is the component that the child
/// must have.</param>
internal sealed record Call(string Name, string? Target, SymbolicValue Scope, string? Kind, string? Next,
    SymbolicValue[][] Arguments);
