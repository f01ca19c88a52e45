using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A lord's equipment and the forge. A piece that is being forged is already in the bag in its finished form.
/// </summary>
internal sealed class Armoury(Player player)
{
    public JsonObject EquippedPieces => player.Data.GetOrAdd("lord.equip_on");

    /// <summary>The table rows with the effects of the equipped pieces and their gems.</summary>
    public IEnumerable<JsonNode?> Effects => EquippedPieces.SelectMany(piece => piece.Value.At("gem").Members()
        .Select(gem => player.Tables["kelda_gem"][gem.Value!.ToString()])
        .Prepend(player.Tables["kelda_eq_effect"][piece.Value.Text("id")]));

    public JsonObject ForgeBuilding =>
        player.Buildings.FirstOrDefault(building => building.Value.Text("build_id") == Player.ForgeType)
            .Value as JsonObject
        ?? throw new RefusalException("msg_forging_tips1");

    private JsonObject Bag => player.Data.GetOrAdd("lord.equip_bag");
    private JsonObject Recipes => player.Tables["lord_eq_advance"];

    /// <summary>Puts a new piece into the bag and returns its unique id.</summary>
    public string Add(string id)
    {
        var number = player.ServerData.Long("lord_pieces") + 1;
        player.ServerData["lord_pieces"] = number;
        Bag[$"E{number}"] = new JsonObject { ["id"] = id };
        return $"E{number}";
    }

    public JsonObject Piece(string uniqueId) =>
        (Bag[uniqueId]
            ?? EquippedPieces.FirstOrDefault(piece => piece.Value.Text("eq_idu") == uniqueId).Value) as JsonObject
        ?? throw new RefusalException("msg_Inadequate_Equ");

    public void Equip(string uniqueId)
    {
        var piece = TakeFromBag(uniqueId);
        var slot = player.Tables["item"].Text(piece.Text("id") + ".effect.site");
        if (EquippedPieces[slot] is { } old)
            Bag[old.Text("eq_idu")] = new JsonObject { ["id"] = old.Text("id"),
                ["gem"] = old["gem"]?.DeepClone() ?? new JsonObject() };
        piece["eq_idu"] = uniqueId;
        EquippedPieces[slot] = piece;
    }

    public void Unequip(string slot)
    {
        var piece = EquippedPieces[slot] ?? throw new RefusalException("msg_Inadequate_Equ");
        EquippedPieces.Remove(slot);
        Bag[piece.Text("eq_idu")] = piece;
    }

    /// <summary>Destroys a piece. The player gets back its gems and the materials of its last forging step.</summary>
    public void BreakDown(string uniqueId)
    {
        var piece = TakeFromBag(uniqueId);
        player.Gain(Recipes.At(piece.Text("id") + ".need_item"));
        player.UncountDeed(Deed.Forge, 1, piece.Text("id"));
        foreach (var (_, gem) in piece["gem"].Members())
            player.ChangeGoods(gem!.ToString(), 1);
    }

    public string ForgeNew(string id, bool atOnce)
    {
        StartForging(id, "", atOnce);
        var uniqueId = Add(id);
        ForgeBuilding["eq_f_idu"] = uniqueId;
        return uniqueId;
    }

    public void Advance(string uniqueId, bool atOnce)
    {
        var piece = Bag[uniqueId] ?? throw new RefusalException("msg_Inadequate_Equ");
        var nextId = Recipes.Text(piece.Text("id") + ".advance_eq_id");
        StartForging(nextId, piece.Text("id"), atOnce);
        (piece["id"], ForgeBuilding["eq_f_idu"]) = (nextId, uniqueId);
    }

    private void StartForging(string id, string previousId, bool atOnce)
    {
        if (ForgeBuilding.Long("eq_f_t") is var end && end > player.Now)
            throw new RefusalException("msg_code_301", new JsonObject { ["end_time"] = end });
        if (Recipes[id] is not { } recipe || recipe.Text("pre_eq_id") != previousId)
            throw RefusalException.Impossible();
        if (player.Data.Int("lord.lv") < recipe.Int("lord_lv"))
            throw new RefusalException("msg_code_102");
        // Refuses if the player already has this piece or one that was made from it.
        for (var laterId = id; laterId.Length > 0; laterId = Recipes.Text(laterId + ".advance_eq_id"))
            if (EquippedPieces.Concat(Bag).Any(piece => piece.Value.Text("id") == laterId))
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
        ForgeBuilding["eq_f_t"] = player.Now + (atOnce ? 0 : seconds);
        player.CountDeed(Deed.Forge, 1, id);
    }

    private JsonNode TakeFromBag(string uniqueId)
    {
        var piece = Bag[uniqueId] ?? throw new RefusalException("msg_Inadequate_Equ");
        if (player.Buildings.Any(building =>
            building.Value.Text("eq_f_idu") == uniqueId && building.Value.Long("eq_f_t") > player.Now))
            throw new RefusalException("msg_Forging_cant_wear");
        Bag.Remove(uniqueId);
        return piece;
    }
}
