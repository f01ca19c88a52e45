namespace Movra.Game;

/// <summary>
/// Base of effects that keep a status of the affected unit switched on. Unless a subclass counts them, the first effect
/// of several to end switches their common status off.
/// </summary>
public abstract class StatusEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected abstract void SetStatus(bool on);

    protected override void OnStart() => SetStatus(true);

    protected sealed override void OnStop()
    {
        SetStatus(false);
        base.OnStop();
    }
}
