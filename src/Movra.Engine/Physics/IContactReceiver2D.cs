namespace Movra.Engine.Physics;

/// <summary>
/// A component that hears in each fixed step what its object's flat collider touches, be it solid or a trigger. Both
/// sides are told.
/// </summary>
public interface IContactReceiver2D
{
    void OnContactBegin(Collider2D other)
    {
    }

    /// <summary>In every step, the first one included.</summary>
    void OnContactStay(Collider2D other)
    {
    }

    void OnContactEnd(Collider2D other)
    {
    }
}
