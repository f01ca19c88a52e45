namespace Movra.Game;

/// <summary>
/// Keeps a switch of its bearer on. Switches aren't counted: of two such effects, the first to end turns it off.
/// </summary>
public abstract class StatusEffect(JsonTree prop) : XObjectEffect(prop)
{
    protected abstract void Switch(bool on);

    protected override void OnStart() => Switch(true);

    protected sealed override void OnStop()
    {
        Switch(false);
        base.OnStop();
    }
}
