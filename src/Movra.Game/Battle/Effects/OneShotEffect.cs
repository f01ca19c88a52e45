namespace Movra.Game;

/// <summary>Acts at its first update, and is over.</summary>
public abstract class OneShotEffect(JsonTree prop) : XObjectEffect(prop)
{
    public sealed override void SmartUpdate()
    {
        Act();
        Stop();
    }

    protected abstract void Act();
}
