namespace Movra.Engine.Widgets;

/// <summary>Calls code that others have hung in: a fault in it is logged and keeps nobody else from theirs.</summary>
internal static class SafeCaller
{
    public static void Call<T, TWhat>(T receiver, TWhat what, Action<T, TWhat> call)
    {
        try
        {
            call(receiver, what);
        }
        catch (Exception e)
        {
            Log.Exception(e, receiver is Component ? receiver : null);
        }
    }
}
