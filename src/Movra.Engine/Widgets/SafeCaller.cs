namespace Movra.Engine.Widgets;

/// <summary>
/// Calls a handler and logs its exceptions, so that a faulty handler doesn't keep others from running.
/// </summary>
internal static class SafeCaller
{
    public static void Call<T, TArgument>(T receiver, TArgument argument, Action<T, TArgument> call)
    {
        try
        {
            call(receiver, argument);
        }
        catch (Exception e)
        {
            Log.Exception(e, receiver is Component ? receiver : null);
        }
    }
}
