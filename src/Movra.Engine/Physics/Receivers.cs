namespace Movra.Engine.Physics;

/// <summary>
/// Notifies all components of an object that implement a receiver interface. An exception in one doesn't affect the
/// others.
/// </summary>
internal sealed class Receivers<T> where T : class
{
    private readonly List<T> _found = [];

    public void Notify<TEvent>(SceneObject o, TEvent data, Action<T, TEvent> call)
    {
        if (o.IsDestroyed)
            return;
        // A receiver may cause another notification, whose receivers are added to the end of the same list.
        var first = _found.Count;
        o.GetComponents(_found);
        var end = _found.Count;
        for (var i = first; i < end; i++)
        {
            try
            {
                call(_found[i], data);
            }
            catch (Exception e)
            {
                Log.Exception(e, _found[i]);
            }
        }
        _found.RemoveRange(first, end - first);
    }
}
