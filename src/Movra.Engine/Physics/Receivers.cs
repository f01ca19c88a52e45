namespace Movra.Engine.Physics;

/// <summary>
/// Notifies all components of an object that implement a receiver interface. An exception in one doesn't affect the
/// others.
/// </summary>
internal sealed class Receivers<T> where T : class
{
    private readonly List<T> _found = [];

    public void Notify<TEvent>(SceneObject target, TEvent notification, Action<T, TEvent> call)
    {
        if (target.IsDestroyed)
            return;
        // Appends to the list without clearing it, because a receiver may cause another notification during the loop.
        var first = _found.Count;
        target.GetComponents(_found);
        var end = _found.Count;
        for (var i = first; i < end; i++)
        {
            try
            {
                call(_found[i], notification);
            }
            catch (Exception e)
            {
                Log.Exception(e, _found[i]);
            }
        }
        _found.RemoveRange(first, end - first);
    }
}
