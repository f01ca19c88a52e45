namespace Movra.Game;

/// <summary>A trigger volume that notices the city's hero.</summary>
public abstract class HeroTrigger : XSmartBehaviour, ITriggerReceiver
{
    /// <summary>He is inside.</summary>
    protected bool startAction { get; private set; }

    protected static CtoCityState? City =>
        GlobalManager.instance.currentState is CtoCityState { isStartOK: true } city ? city : null;

    public void OnTriggerEnter(Collider other) => Notice(other, true);

    public void OnTriggerExit(Collider other) => Notice(other, false);

    internal static int NeedWoodOf(string id) => ConfigManager.GetConfig("monster", id)?.GetInt("need_wood") ?? 0;

    protected virtual void OnHeroMoved(bool isInside)
    {
    }

    private void Notice(Collider other, bool isInside)
    {
        if (other.Object == InputMgr.instance.mainHero)
            OnHeroMoved(startAction = isInside);
    }
}
