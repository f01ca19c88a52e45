namespace Movra.Game;

/// <summary>
/// Base of effects that keep a status of the affected unit switched on. If several effects set the same status, the
/// first one to end switches it off, unless the subclass counts the effects.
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
