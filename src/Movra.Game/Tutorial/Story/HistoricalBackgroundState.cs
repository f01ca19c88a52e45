namespace Movra.Game;

/// <summary>The opening story as a state of its own.</summary>
public class HistoricalBackgroundState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        UIHistoricalBackground.Show();
    }

    public override void ReturnToLastUI() => GlobalManager.instance.guideMgr.AskSkipNewbieBattleGuide();
}
