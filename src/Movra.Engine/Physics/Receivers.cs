namespace Movra.Engine.Physics;

/// <summary>
/// Tells the components of an object that can hear something. One's fault doesn't keep the others from hearing it.
/// </summary>
internal sealed class Receivers<T> where T : class
{
    private readonly List<T> _found = [];

    public void Tell<TNews>(SceneObject o, TNews news, Action<T, TNews> call)
    {
        if (o.IsDestroyed)
            return;
        // Those who are told may cause further news, which is told on top of this.
        var first = _found.Count;
        o.GetComponents(_found);
        var end = _found.Count;
        for (var i = first; i < end; i++)
        {
            try
            {
                call(_found[i], news);
            }
            catch (Exception e)
            {
                Log.Exception(e, _found[i]);
            }
        }
        _found.RemoveRange(first, end - first);
    }
}
