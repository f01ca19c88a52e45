namespace Movra.Server;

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
