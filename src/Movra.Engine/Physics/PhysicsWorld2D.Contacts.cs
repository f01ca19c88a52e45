namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld2D
{
    private static readonly Comparer<(Collider2D A, Collider2D B)> s_byAge =
        Comparer<(Collider2D A, Collider2D B)>.Create(
            static (x, y) => x.A.Id != y.A.Id ? x.A.Id.CompareTo(y.A.Id) : x.B.Id.CompareTo(y.B.Id));

    private readonly Receivers<IContactReceiver2D> _receivers = new();
    private readonly List<(Collider2D A, Collider2D B)> _news = [];
    private List<(Collider2D A, Collider2D B)> _touching = [];
    private List<(Collider2D A, Collider2D B)> _former = [];

    private enum News
    {
        Begin,
        Stay,
        End,
    }

    private void UpdateContacts()
    {
        (_touching, _former) = (_former, _touching);
        _touching.Clear();
        var head = _world.ContactList;
        for (var contact = head.Next; contact != null && contact != head; contact = contact.Next)
        {
            if (!contact.IsTouching || contact.FixtureA.Tag is not Collider2D a
                || contact.FixtureB.Tag is not Collider2D b)
                continue;
            _touching.Add(a.Id < b.Id ? (a, b) : (b, a));
        }
        // The solver's order depends on its memory; the colliders' age doesn't.
        _touching.Sort(s_byAge);

        foreach (var pair in _former)
            if (_touching.BinarySearch(pair, s_byAge) < 0)
                Tell(pair, News.End);
        // Those who are told may switch colliders off, which takes their pairs out of the list.
        _news.Clear();
        _news.AddRange(_touching);
        foreach (var pair in _news)
        {
            if (_former.BinarySearch(pair, s_byAge) < 0 && _touching.BinarySearch(pair, s_byAge) >= 0)
                Tell(pair, News.Begin);
            if (_touching.BinarySearch(pair, s_byAge) >= 0)
                Tell(pair, News.Stay);
        }
    }

    /// <summary>A collider that is switched off leaves everything at once.</summary>
    private void EndContacts(Collider2D collider)
    {
        for (var i = _touching.Count - 1; i >= 0; i--)
        {
            if (i >= _touching.Count || (_touching[i].A.Id != collider.Id && _touching[i].B.Id != collider.Id))
                continue;
            var pair = _touching[i];
            _touching.RemoveAt(i);
            Tell(pair, News.End);
        }
    }

    private void Tell((Collider2D A, Collider2D B) pair, News news)
    {
        Tell(pair.A, pair.B, news);
        Tell(pair.B, pair.A, news);
    }

    private void Tell(Collider2D own, Collider2D other, News news) =>
        _receivers.Tell(own.Object, (other, news), static (receiver, told) =>
        {
            if (told.news == News.Begin)
                receiver.OnContactBegin(told.other);
            else if (told.news == News.Stay)
                receiver.OnContactStay(told.other);
            else
                receiver.OnContactEnd(told.other);
        });
}
