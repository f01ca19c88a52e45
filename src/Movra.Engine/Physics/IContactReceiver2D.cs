namespace Movra.Engine.Physics;

/// <summary>
/// A component that is notified of the contacts of its object's 2D collider, which may be solid or a trigger. Both
/// objects in a contact are notified.
/// </summary>
public interface IContactReceiver2D
{
    void OnContactBegin(Collider2D other)
    {
    }

    /// <summary>Called in every fixed step during the contact, including the first.</summary>
    void OnContactStay(Collider2D other)
    {
    }

    void OnContactEnd(Collider2D other)
    {
    }
}
