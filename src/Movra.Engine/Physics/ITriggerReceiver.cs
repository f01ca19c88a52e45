namespace Movra.Engine.Physics;

/// <summary>
/// A component that is notified when its object's collider starts or stops touching another one. At least one of the
/// two must be a trigger. Contacts between two objects that have never moved and have no <see cref="Body"/> aren't
/// reported.
/// </summary>
public interface ITriggerReceiver
{
    void OnTriggerEnter(Collider other);

    void OnTriggerExit(Collider other);
}
