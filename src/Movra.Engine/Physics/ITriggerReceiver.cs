namespace Movra.Engine.Physics;

/// <summary>
/// A component that hears when its object's collider and another begin and cease to touch, one of them being a trigger.
/// Things that never moved and have no <see cref="Body"/> don't touch each other.
/// </summary>
public interface ITriggerReceiver
{
    void OnTriggerEnter(Collider other);

    void OnTriggerExit(Collider other);
}
