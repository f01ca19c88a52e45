namespace Movra.Server;

internal sealed class MiniGameAction : GameAction
{
    public void play() => SwapPuzzle.Report(Player, Form.Int("st"), Form.Int("tp", 1, 2) == 1);
}
