using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's suits. A part can have at most one star more than its suit. The suit can gain a star once all its parts
/// have one star more than the suit.
/// </summary>
internal sealed class Suits(Player player)
{
    public IEnumerable<JsonNode?> Effects =>
        player.Data["pokedex"].Members().SelectMany(suit => suit.Value.At("part").Members()
            .Select(part => player.Tables["lord_suit_part_advance"].At($"{part.Key}.{part.Value}"))
            .Append(player.Tables["lord_suit_star"].At($"{suit.Key}.{suit.Value.Int("star")}")));

    private IEnumerable<JsonNode?> Parts => player.Tables["lord_suit_part"].Select(row => row.Value);

    public void UpgradePart(string part)
    {
        var suit = Parts.FirstOrDefault(row => row.Text("icon") == part)?.Text("suit_id")
            ?? throw RefusalException.Impossible();
        var progress = player.Data.GetOrAdd("pokedex." + suit);
        var star = progress.Int("part." + part);
        if (star > progress.Int("star")
            || player.Tables["lord_suit_part_star"].At($"{part}.{star + 1}") is not { } nextStar)
            throw new RefusalException("msg_code_102");
        new Bill(player, player.Tables).Add(nextStar["need_item"]).Pay();
        progress.Set("part." + part, star + 1);
    }

    public void UpgradeSuit(string suit)
    {
        var progress = player.Data.Tree("pokedex." + suit);
        if (progress is null
            || Parts.Any(row => row.Text("suit_id") == suit
                && progress.Int("part." + row.Text("icon")) <= progress.Int("star")))
            throw new RefusalException("msg_code_102");
        progress["star"] = progress.Int("star") + 1;
    }
}
