using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's equipment and the forge. A piece that is being forged is already in the bag in its finished form.
/// </summary>
internal sealed class Armoury(Player player)
{
    public JsonObject Worn => player.Data.GetOrAdd("lord.equip_on");

    /// <summary>The table rows with the effects of the worn pieces and their gems.</summary>
    public IEnumerable<JsonNode?> Effects => Worn.SelectMany(piece => piece.Value.At("gem").Members()
        .Select(gem => player.Tables["kelda_gem"][gem.Value!.ToString()])
        .Prepend(player.Tables["kelda_eq_effect"][piece.Value.Text("id")]));

    public JsonObject Forge =>
        player.Buildings.FirstOrDefault(building => building.Value.Text("build_id") == Player.ForgeType)
            .Value as JsonObject
        ?? throw new RefusalException("msg_forging_tips1");

    private JsonObject Carried => player.Data.GetOrAdd("lord.equip_bag");
    private JsonObject Recipes => player.Tables["lord_eq_advance"];

    /// <summary>Puts a new piece into the bag and returns its unique id.</summary>
    public string Add(string id)
    {
        var number = player.ServerData.Long("lord_pieces") + 1;
        player.ServerData["lord_pieces"] = number;
        Carried[$"E{number}"] = new JsonObject { ["id"] = id };
        return $"E{number}";
    }

    public JsonObject Piece(string idu) =>
        (Carried[idu] ?? Worn.FirstOrDefault(piece => piece.Value.Text("eq_idu") == idu).Value) as JsonObject
        ?? throw new RefusalException("msg_Inadequate_Equ");

    public void PutOn(string idu)
    {
        var piece = TakeFromBag(idu);
        var slot = player.Tables["item"].Text(piece.Text("id") + ".effect.site");
        if (Worn[slot] is { } old)
            Carried[old.Text("eq_idu")] = new JsonObject { ["id"] = old.Text("id"),
                ["gem"] = old["gem"]?.DeepClone() ?? new JsonObject() };
        piece["eq_idu"] = idu;
        Worn[slot] = piece;
    }

    public void TakeOff(string slot)
    {
        var piece = Worn[slot] ?? throw new RefusalException("msg_Inadequate_Equ");
        Worn.Remove(slot);
        Carried[piece.Text("eq_idu")] = piece;
    }

    /// <summary>Destroys a piece. The player gets back its gems and the materials of its last forging step.</summary>
    public void BreakDown(string idu)
    {
        var piece = TakeFromBag(idu);
        player.Gain(Recipes.At(piece.Text("id") + ".need_item"));
        player.UncountDeed(Deed.Forge, 1, piece.Text("id"));
        foreach (var (_, gem) in piece["gem"].Members())
            player.Change(gem!.ToString(), 1);
    }

    public string ForgeNew(string id, bool atOnce)
    {
        PayForging(id, "", atOnce);
        var idu = Add(id);
        Forge["eq_f_idu"] = idu;
        return idu;
    }

    public void Advance(string idu, bool atOnce)
    {
        var piece = Carried[idu] ?? throw new RefusalException("msg_Inadequate_Equ");
        var nextId = Recipes.Text(piece.Text("id") + ".advance_eq_id");
        PayForging(nextId, piece.Text("id"), atOnce);
        (piece["id"], Forge["eq_f_idu"]) = (nextId, idu);
    }

    private void PayForging(string id, string previousId, bool atOnce)
    {
        if (Forge.Long("eq_f_t") is var end && end > player.Now)
            throw new RefusalException("msg_code_301", new JsonObject { ["end_time"] = end });
        if (Recipes[id] is not { } recipe || recipe.Text("pre_eq_id") != previousId)
            throw RefusalException.Impossible();
        if (player.Data.Int("lord.lv") < recipe.Int("lord_lv"))
            throw new RefusalException("msg_code_102");
        for (var piece = id; piece.Length > 0; piece = Recipes.Text(piece + ".advance_eq_id"))
            if (Worn.Concat(Carried).Any(owned => owned.Value.Text("id") == piece))
                throw new RefusalException("msg_Inadequate_Equ_lv1");

        var speed = (float)player.BuildingRow(Player.ForgeType, player.HighestLevel(Player.ForgeType))
            .Double("effect.forging_time");
        var seconds = (int)BuffRule.Reduce(recipe.Int("forging_time"), speed);
        new Bill(player, player.Tables).Add(recipe["need_item"]).Pay();
        var gold = new Bill(player, player.Tables).Add(recipe["consume_g"]);
        if (atOnce)
            gold.PayAtOnce(seconds);
        else
            gold.Pay();
        Forge["eq_f_t"] = player.Now + (atOnce ? 0 : seconds);
        player.CountDeed(Deed.Forge, 1, id);
    }

    private JsonNode TakeFromBag(string idu)
    {
        var piece = Carried[idu] ?? throw new RefusalException("msg_Inadequate_Equ");
        if (player.Buildings.Any(building =>
            building.Value.Text("eq_f_idu") == idu && building.Value.Long("eq_f_t") > player.Now))
            throw new RefusalException("msg_Forging_cant_wear");
        Carried.Remove(idu);
        return piece;
    }
}
