namespace Movra.Engine.Physics;

public sealed partial class PhysicsWorld
{
    private const int AllMovedFlags = 3;

    private readonly List<(Collider Trigger, Collider Other, bool Enters)> _events = [];
    private readonly Receivers<ITriggerReceiver> _receivers = new();

    /// <summary>
    /// Looks at the pairs of which one has moved. The two of a pair that a manual body belongs to are looked at only
    /// after the manual steps, or the course of a battle would depend on the frame rate.
    /// </summary>
    private void UpdateTriggers(bool manual)
    {
        var mine = manual ? 2 : 1;
        var news = 0;
        foreach (var collider in _colliders)
        {
            if (collider.Refresh())
                collider.MovedFlags = AllMovedFlags;
            if (!collider.IsSettled)
                (collider.IsSettled, collider.MovedFlags) = (true, collider.Body is not null ? AllMovedFlags : 0);
            news |= collider.MovedFlags;
        }
        if ((news & mine) == 0)
            return;
        foreach (var trigger in _colliders)
            if (trigger.IsTrigger)
                foreach (var other in _colliders)
                    if (((trigger.MovedFlags | other.MovedFlags) & mine) != 0 && IsPair(trigger, other)
                        && (IsManual(trigger) || IsManual(other)) == manual)
                        Compare(trigger, other);
        foreach (var collider in _colliders)
            collider.MovedFlags &= ~mine;
        Tell();
    }

    /// <summary>Two triggers make one pair, not two.</summary>
    private static bool IsPair(Collider trigger, Collider other) =>
        !ReferenceEquals(trigger.Object, other.Object)
        && (trigger.Body is null || !ReferenceEquals(trigger.Body, other.Body))
        && (!other.IsTrigger || trigger.Id < other.Id);

    private static bool IsManual(Collider collider) => collider.Body is { IsManual: true };

    private void Compare(Collider trigger, Collider other)
    {
        var touches = TriangleBvh.BoxesOverlap(trigger.Min, trigger.Max, other.Min, other.Max)
            && trigger.Touches(other);
        if (touches == trigger.Touching.Contains(other))
            return;
        if (touches)
            trigger.Touching.Add(other);
        else
            trigger.Touching.Remove(other);
        _events.Add((trigger, other, touches));
    }

    /// <summary>A collider that is switched off leaves everything at once.</summary>
    private void EndTouches(Collider collider)
    {
        foreach (var other in collider.Touching)
            _events.Add((collider, other, false));
        collider.Touching.Clear();
        foreach (var trigger in _colliders)
            if (trigger.Touching.Remove(collider))
                _events.Add((trigger, collider, false));
        Tell();
    }

    private void Tell()
    {
        // Those who are told may switch colliders off, which tells of further ends.
        while (_events.Count > 0)
        {
            var (trigger, other, enters) = _events[0];
            _events.RemoveAt(0);
            Tell(trigger, other, enters);
            Tell(other, trigger, enters);
        }
    }

    private void Tell(Collider own, Collider other, bool enters) =>
        _receivers.Tell(own.Object, (other, enters), static (receiver, news) =>
        {
            if (news.enters)
                receiver.OnTriggerEnter(news.other);
            else
                receiver.OnTriggerExit(news.other);
        });
}
