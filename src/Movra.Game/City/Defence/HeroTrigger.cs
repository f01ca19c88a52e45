namespace Movra.Game;

/// <summary>Base class of components that react when the city's hero enters or leaves a trigger volume.</summary>
public abstract class HeroTrigger : XSmartBehaviour, ITriggerReceiver
{
    /// <summary>Whether the hero is inside the volume.</summary>
    protected bool startAction { get; private set; }

    protected static CtoCityState? City =>
        GlobalManager.instance.currentState is CtoCityState { isStartOK: true } city ? city : null;

    public void OnTriggerEnter(Collider other) => UpdateHeroPresence(other, true);

    public void OnTriggerExit(Collider other) => UpdateHeroPresence(other, false);

    internal static int RequiredWood(string id) => ConfigManager.GetConfig("monster", id)?.GetInt("need_wood") ?? 0;

    protected virtual void OnHeroEnteredOrLeft(bool isInside)
    {
    }

    private void UpdateHeroPresence(Collider other, bool isInside)
    {
        if (other.Object == InputMgr.instance.mainHero)
            OnHeroEnteredOrLeft(startAction = isInside);
    }
}
