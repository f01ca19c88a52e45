namespace Movra.Server;

internal sealed class @review : GameAction
{
    /// <summary>
    /// Stores whether to ask the player for a review again. His answer is 0 for never, 1 for later or 2 for now.
    /// </summary>
    public void reviewResult() => Player.Data.Set("review.ask_review", Form.Int("select_result", 0, 2) == 1);
}
