namespace Movra.Game;

/// <summary>Base of effects that act once, at their first update, and then end.</summary>
public abstract class OneShotEffect(JsonTree prop) : XObjectEffect(prop)
{
    public sealed override void SmartUpdate()
    {
        Act();
        Stop();
    }

    protected abstract void Act();
}
