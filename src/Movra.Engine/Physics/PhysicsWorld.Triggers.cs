namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld
{
    private const int AllMovedFlags = 3;

    private readonly List<(Collider Trigger, Collider Other, bool Enters)> _events = [];
    private readonly Receivers<ITriggerReceiver> _receivers = new();

    /// <summary>
    /// Checks all pairs of colliders of which at least one has moved, and reports the contacts that have begun or
    /// ended. Pairs with a manual body are only checked after manual steps. Otherwise, the result of a battle would
    /// depend on the frame rate.
    /// </summary>
    private void UpdateTriggers(bool manual)
    {
        var flag = manual ? 2 : 1;
        var movedFlags = 0;
        foreach (var collider in _colliders)
        {
            if (collider.Refresh())
                collider.MovedFlags = AllMovedFlags;
            if (!collider.HasBeenChecked)
                (collider.HasBeenChecked, collider.MovedFlags) = (true, collider.Body is not null ? AllMovedFlags : 0);
            movedFlags |= collider.MovedFlags;
        }
        if ((movedFlags & flag) == 0)
            return;
        foreach (var trigger in _colliders)
            if (trigger.IsTrigger)
                foreach (var other in _colliders)
                    if (((trigger.MovedFlags | other.MovedFlags) & flag) != 0 && AreContactsReported(trigger, other)
                        && (IsManual(trigger) || IsManual(other)) == manual)
                        UpdateContact(trigger, other);
        foreach (var collider in _colliders)
            collider.MovedFlags &= ~flag;
        Notify();
    }

    /// <summary>
    /// Whether contacts between the two colliders are reported. Of two triggers, only the older counts as the trigger,
    /// so that a contact isn't reported twice.
    /// </summary>
    private static bool AreContactsReported(Collider trigger, Collider other) =>
        !ReferenceEquals(trigger.Object, other.Object)
        && (trigger.Body is null || !ReferenceEquals(trigger.Body, other.Body))
        && (!other.IsTrigger || trigger.Id < other.Id);

    private static bool IsManual(Collider collider) => collider.Body is { IsManual: true };

    private void UpdateContact(Collider trigger, Collider other)
    {
        var touches = TriangleBvh.BoxesOverlap(trigger.Min, trigger.Max, other.Min, other.Max)
            && trigger.Touches(other);
        if (touches == trigger.TouchedColliders.Contains(other))
            return;
        if (touches)
            trigger.TouchedColliders.Add(other);
        else
            trigger.TouchedColliders.Remove(other);
        _events.Add((trigger, other, touches));
    }

    /// <summary>Ends all contacts of a collider that has been disabled.</summary>
    private void EndContacts(Collider collider)
    {
        foreach (var other in collider.TouchedColliders)
            _events.Add((collider, other, false));
        collider.TouchedColliders.Clear();
        foreach (var trigger in _colliders)
            if (trigger.TouchedColliders.Remove(collider))
                _events.Add((trigger, collider, false));
        Notify();
    }

    private void Notify()
    {
        // Checks the list again after each event, because receivers may disable colliders, which adds more events.
        while (_events.Count > 0)
        {
            var (trigger, other, enters) = _events[0];
            _events.RemoveAt(0);
            Notify(trigger, other, enters);
            Notify(other, trigger, enters);
        }
    }

    private void Notify(Collider collider, Collider other, bool enters) =>
        _receivers.Notify(collider.Object, (other, enters), static (receiver, contact) =>
        {
            if (contact.enters)
                receiver.OnTriggerEnter(contact.other);
            else
                receiver.OnTriggerExit(contact.other);
        });
}
