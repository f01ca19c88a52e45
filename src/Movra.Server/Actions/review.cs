namespace Movra.Server;

internal sealed class @review : GameAction
{
    /// <summary>Stores the player's answer to the platform's request for a review: 0 never, 1 later, 2 now.</summary>
    public void reviewResult() => Player.Data.Set("review.ask_review", Form.Int("select_result", 0, 2) == 1);
}
