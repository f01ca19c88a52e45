namespace Movra.Server;

internal sealed class MiniGameAction : GameAction
{
    /// <summary>Records whether the player has won or failed a level of the swap puzzle.</summary>
    public void play() => SwapPuzzle.RecordResult(Player, Form.Int("st"), Form.Int("tp", 1, 2) == 1);
}
