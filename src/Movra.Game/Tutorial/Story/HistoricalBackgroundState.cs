namespace Movra.Game;

/// <summary>The game state in which the opening story is shown.</summary>
public class HistoricalBackgroundState(string name, XSmartBehaviour owner) : GameState(name, owner)
{
    public override void Start(JsonTree cfg)
    {
        base.Start(cfg);
        UIHistoricalBackground.Show();
    }

    public override void ReturnToLastUI() => GlobalManager.instance.guideMgr.AskSkipNewbieBattleGuide();
}
