namespace Movra.Generators;

/// <summary>A method call that may look for a child object.</summary>
/// <param name="Target">The name before the dot, if it is a single name. "" stands for <c>this</c>, <c>base</c> or no
/// dot at all, null for any longer expression.</param>
/// <param name="Scope">The object whose children the method searches.</param>
/// <param name="TypeArgument">The type argument of the call, or null.</param>
/// <param name="ComponentArgument">The type argument of a <c>Need</c> that follows this call. In
/// <c>Need("ok").Need&lt;Button&gt;()</c>, the child "ok" must have a "Button".</param>
internal sealed record Call(string Name, string? Target, SymbolicValue Scope, string? TypeArgument,
    string? ComponentArgument, SymbolicValue[][] Arguments);
