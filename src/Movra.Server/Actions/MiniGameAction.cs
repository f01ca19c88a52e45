namespace Movra.Server;

internal sealed class MiniGameAction : GameAction
{
    public void play() => SwapPuzzle.Report(Player, Form.Number("st"), Form.Number("tp", 1, 2) == 1);
}
