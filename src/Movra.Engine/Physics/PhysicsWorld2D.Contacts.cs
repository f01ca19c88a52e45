/*
 * Turns the solver's contact list into begin, stay and end calls on the components that implement
 * IContactReceiver2D. UpdateContacts runs after the solver's step and compares the pairs touching
 * now with those of the step before by binary search, so both lists must stay sorted by s_byAge.
 * EndContacts ends the pairs of a collider that leaves the world, even while UpdateContacts is
 * still notifying receivers.
 */
namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld2D
{
    private static readonly Comparer<(Collider2D A, Collider2D B)> s_byAge =
        Comparer<(Collider2D A, Collider2D B)>.Create(
            static (x, y) => x.A.Id != y.A.Id ? x.A.Id.CompareTo(y.A.Id) : x.B.Id.CompareTo(y.B.Id));

    private readonly Receivers<IContactReceiver2D> _receivers = new();
    private readonly List<(Collider2D A, Collider2D B)> _touchingCopy = [];
    private List<(Collider2D A, Collider2D B)> _touching = [];
    private List<(Collider2D A, Collider2D B)> _previous = [];

    private enum ContactPhase
    {
        Begin,
        Stay,
        End,
    }

    private void UpdateContacts()
    {
        (_touching, _previous) = (_previous, _touching);
        _touching.Clear();
        var listHead = _world.ContactList;
        for (var contact = listHead.Next; contact != null && contact != listHead; contact = contact.Next)
        {
            if (!contact.IsTouching || contact.FixtureA.Tag is not Collider2D a
                || contact.FixtureB.Tag is not Collider2D b)
                continue;
            // The lower id goes first, so ids 7 and 3 give (3, 7) whichever fixture the solver
            // lists first, and the search finds the pair again in the next step.
            _touching.Add(a.Id < b.Id ? (a, b) : (b, a));
        }
        // Sorts the contacts by the age of their colliders, because the solver's own order isn't the same in every run.
        _touching.Sort(s_byAge);

        foreach (var pair in _previous)
            if (_touching.BinarySearch(pair, s_byAge) < 0)
                Notify(pair, ContactPhase.End);
        // Loops over a copy, because receivers may disable colliders, which removes their contacts from the list.
        _touchingCopy.Clear();
        _touchingCopy.AddRange(_touching);
        foreach (var pair in _touchingCopy)
        {
            // A new pair gets Begin and then Stay in the same step. Both look it up in _touching
            // again, because an earlier receiver may have ended it.
            if (_previous.BinarySearch(pair, s_byAge) < 0 && _touching.BinarySearch(pair, s_byAge) >= 0)
                Notify(pair, ContactPhase.Begin);
            if (_touching.BinarySearch(pair, s_byAge) >= 0)
                Notify(pair, ContactPhase.Stay);
        }
    }

    /// <summary>Ends all contacts of a collider that has been disabled.</summary>
    private void EndContacts(Collider2D collider)
    {
        for (var i = _touching.Count - 1; i >= 0; i--)
        {
            // Receivers called below may disable more colliders and shorten the list, so the index
            // is checked again.
            if (i >= _touching.Count || (_touching[i].A.Id != collider.Id && _touching[i].B.Id != collider.Id))
                continue;
            var pair = _touching[i];
            // Removed before the calls, so that a nested EndContacts doesn't find the pair again.
            _touching.RemoveAt(i);
            Notify(pair, ContactPhase.End);
        }
    }

    private void Notify((Collider2D A, Collider2D B) pair, ContactPhase phase)
    {
        Notify(pair.A, pair.B, phase);
        Notify(pair.B, pair.A, phase);
    }

    private void Notify(Collider2D collider, Collider2D other, ContactPhase phase) =>
        _receivers.Notify(collider.Object, (other, phase), static (receiver, contact) =>
        {
            if (contact.phase == ContactPhase.Begin)
                receiver.OnContactBegin(contact.other);
            else if (contact.phase == ContactPhase.Stay)
                receiver.OnContactStay(contact.other);
            else
                receiver.OnContactEnd(contact.other);
        });
}
