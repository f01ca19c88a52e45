namespace Movra.Game;

/// <summary>The player's heroes.</summary>
public class HeroController : XActorBehaviour
{
    /// <summary>All heroes that the player has.</summary>
    public IEnumerable<JsonTree> GetOwnHeros() =>
        (Object.GetPropController()!.GetSubJsonTree("heroView.had") ?? JsonTree.Empty).Select(static hero => hero.Value).OfType<JsonTree>();

    /// <summary>The heroes that there are for the player, as rows of the table "object".</summary>
    public IEnumerable<JsonTree> GetAllHeros(Predicate<JsonTree> pred) => (ConfigManager.GetConfig("object") ?? JsonTree.Empty)
        .Where(static row => IsHeroOpen(row.Key)).Select(static row => row.Value).OfType<JsonTree>()
        .Where(row => row.GetString("type") == "hero" && row.GetBool("main_actor") && pred(row));

    public static bool IsHeroOpen(string id) => ConfigManager.GetConfig("hero_open", id)?.GetBool("open") ?? true;

    /// <summary>The sign of the troops that a hero leads: strength, wits or speed.</summary>
    public static string GetHeroTypeIcon(int type) => type switch
    {
        1 => "icon_liliang",
        2 => "icon_zhili",
        3 => "icon_minjie",
        _ => "",
    };

    /// <summary>What a hero wears in a slot, or null.</summary>
    /// <param name="with_item_cfg">The item's configuration stands behind the piece's own data.</param>
    public static JsonTree? GetHeroEquip(JsonTree? hero, int slot, bool with_item_cfg = false)
    {
        if (hero?.GetSubJsonTree($"military.pos_{slot}") is not { } piece || piece.IsEmpty)
            return null;
        if (with_item_cfg)
            piece.prototype = ConfigManager.GetConfig("item", piece.GetString("id"));
        return piece;
    }

    /// <summary>The level of a piece of equipment by the experience in it.</summary>
    public static int GetHeroEquipLv(JsonTree? equip)
    {
        if (equip is null || !equip.ContainsKey("unid") || ConfigManager.GetConfig("hero_eq", equip.GetString("id")) is not { } levels)
            return 0;
        var (exp, needed, count) = (equip.GetInt("exp"), 0, 0);
        foreach (var (_, level) in levels)
        {
            needed += (level as JsonTree)?.GetInt("cost_exp") ?? 0;
            if (exp < needed)
                break;
            count++;
        }
        return Math.Max(0, count - 1);
    }

    /// <summary>Takes in a hero whom the player has won.</summary>
    public void AddHeroData(JsonTree hero)
    {
        var id = hero.GetString("id");
        var changes = new JsonTree { ["heroView.had." + id] = hero };
        if (hero.GetInt("soul_stone", -1) is var stones and not -1 && ConfigManager.GetConfig("hero", id)?.GetString("soulstone") is { Length: > 0 } stone)
            changes["bagView.item_list." + stone] = stones < 1 ? null : stones;
        Object.GetPropController()!.UpdatePropertySet(changes);
        Object.FireEvent("hero_count_change", JsonTree.Empty);
    }
}
