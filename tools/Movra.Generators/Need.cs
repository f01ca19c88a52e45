namespace Movra.Generators;

/// <summary>A child that a method looks for below an object.</summary>
internal readonly record struct Need(SymbolicValue Scope, SymbolicValue Child, string? Component)
{
    /// <summary>Whether the method's callers provide the object or the name of the child.</summary>
    public bool DependsOnCaller => Scope.Parameter >= 0 || Child.Parameter >= 0;
}
