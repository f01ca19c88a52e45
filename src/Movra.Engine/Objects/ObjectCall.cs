namespace Movra.Engine;

/// <summary>
/// A call of a <see cref="CallableAttribute">callable</see> method, defined in a template as "path.Method" or
/// "path.Method(argument)". Without a path, the method belongs to the object that contains the call. Semicolons
/// separate several calls.
/// </summary>
public sealed record ObjectCall(Component Target, string Method, object? Argument = null)
{
    public void Run()
    {
        if (Target)
            Target.TryCall(Method, Argument);
    }
}
