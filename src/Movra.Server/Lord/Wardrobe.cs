using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's clothes, grouped by suit. The effects of all his clothes apply, worn or not. Each complete suit adds
/// another effect.
/// </summary>
internal sealed class Wardrobe(Player player)
{
    public IEnumerable<JsonNode?> Effects =>
        player.Data.At("lord.dress").Members().SelectMany(suit => suit.Value.Members()
            .Select(piece => player.Tables["kelda_fashion_effect_FB"][piece.Key[1..]])
            .Append(IsComplete(suit.Key) ? player.Tables["kelda_fashion_suit_effect_FB"][suit.Key] : null));

    private JsonObject Pieces => player.Tables["kelda_fashion_FB"];

    public void Buy(string id)
    {
        if (Pieces[id] is not { } piece || piece.Text("buy") != "true" || Owns(id))
            throw RefusalException.Impossible();
        if (piece.Int("unlock") is not 0 and var requiredSuit && player.Data.At($"lord.dress.{requiredSuit}") == null)
            throw new RefusalException("msg_code_102");
        player.ChangeGoods("D", -piece.Long("price"));
        player.Data.Set(PathOf(id), 1);
    }

    public void Wear(List<string> ids) =>
        player.Data.Set(
            "lord.dressOn", ids.All(Owns) ? ids.Select(id => (id, 1L)).ToTree() : throw RefusalException.Impossible());

    private bool IsComplete(string suit) => Pieces.All(piece => piece.Value.Text("suit_id") != suit || Owns(piece.Key));

    private bool Owns(string id) => player.Data.At(PathOf(id)) != null;

    private string PathOf(string id) => $"lord.dress.{Pieces.Text(id + ".suit_id")}.{id}";
}
