/*
 * Posts a player's chat message with an optional card; a request that is too long, or has neither
 * text nor a card left after sanitizing, is dropped without a reply.
 */
namespace Movra.Server;

internal sealed class ChatMessages : SocketAction
{
    private const int MaxLength = 1000;

    public void REQ_CHAT()
    {
        var (content, json) = (Body.Text("content"), Body.Text("json"));
        if (content.AsSpan().Count('\n') >= ActionForm.MaxLines)
            content = content.ReplaceLineEndings(" ");
        if (content.Length + json.Length <= MaxLength && ChatCard.Sanitize(json) is var card
            && content.Length + card.Length > 0)
            Chat.Post(Player, Body.Int("tp"), content, card);
    }
}
