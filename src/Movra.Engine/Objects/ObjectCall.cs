namespace Movra.Engine;

/// <summary>
/// A call of a <see cref="CallableAttribute">callable</see> method that a template sets up. Its text is "path.Method"
/// or "path.Method(argument)", without a path for the object itself; a list of them stands between semicolons.
/// </summary>
public sealed record ObjectCall(Component Target, string Method, object? Argument = null)
{
    public void Run()
    {
        if (Target)
            Target.TryCall(Method, Argument);
    }
}
