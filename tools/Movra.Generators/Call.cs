namespace Movra.Generators;

/// <summary>A call, as far as it may look for a child.</summary>
/// <param name="Target">What stands before the dot, if that is a name: empty where nothing does.</param>
/// <param name="Scope">The object that is searched, if the call belongs to one.</param>
/// <param name="Kind">Its type argument.</param>
/// <param name="Next">The component that is asked for next, on what it gives.</param>
internal sealed record Call(string Name, string? Target, SymbolicValue Scope, string? Kind, string? Next,
    SymbolicValue[][] Arguments);
