namespace Movra.Server;

/// <summary>
/// Accepts reports for statistics. This server ignores them, except for a report that opens the swap puzzle again.
/// </summary>
internal sealed class ClientAction : GameAction
{
    public void pingStat() { }

    public void statAr() { }

    public void statMiniGame()
    {
        if (Form.Int("st") == SwapPuzzle.HelpAsked)
            SwapPuzzle.AllowRetry(Player);
    }
}
