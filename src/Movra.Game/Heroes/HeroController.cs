namespace Movra.Game;

/// <summary>The player's heroes.</summary>
public partial class HeroController : XActorBehaviour
{
    private JsonTree? _heroGradeMaxQuality;

    /// <summary>All heroes that the player has.</summary>
    public IEnumerable<JsonTree> GetOwnHeros() =>
        (Object.GetPropController()!.GetSubJsonTree("heroView.had") ?? JsonTree.Empty).Select(static hero => hero.Value).OfType<JsonTree>();

    /// <summary>The heroes that there are for the player, as rows of the table "object".</summary>
    public IEnumerable<JsonTree> GetAllHeros(Predicate<JsonTree> pred) => (ConfigManager.GetConfig("object") ?? JsonTree.Empty)
        .Where(static row => IsHeroOpen(row.Key)).Select(static row => row.Value).OfType<JsonTree>()
        .Where(row => row.GetString("type") == "hero" && row.GetBool("main_actor") && pred(row));

    public static bool IsHeroOpen(string id) => ConfigManager.GetConfig("hero_open", id)?.GetBool("open") ?? true;

    public static int GetHeroStar(JsonTree hero) => hero.GetInt("star");

    /// <summary>The sign of the troops that a hero leads: strength, wits or speed.</summary>
    public static string GetHeroTypeIcon(int type) => type switch
    {
        1 => "icon_liliang",
        2 => "icon_zhili",
        3 => "icon_minjie",
        _ => "",
    };

    /// <param name="with_color">In the colour of the quality.</param>
    public static string QualityToName(int q, bool with_color)
    {
        var name = Localization.Get("hero_quality_" + (q is >= 1 and <= 6 ? q : ""));
        return with_color ? $"{XColorTable.HeroQualityToBBCode(q)}{name}[-]" : name;
    }

    /// <summary>The number of the first legion skill that belongs to a quality.</summary>
    public static int GetLegionSkillsStartIndex(int q) => q is >= 1 and <= 6 ? 5 * q + 1 : 0;

    /// <summary>The highest quality that heroes of each grade can reach.</summary>
    public JsonTree GetHeroGradeMaxQuality()
    {
        if (_heroGradeMaxQuality is not null)
            return _heroGradeMaxQuality;
        _heroGradeMaxQuality = new JsonTree();
        foreach (var (grade, qualities) in ConfigManager.GetConfig("hero_star") ?? JsonTree.Empty)
            _heroGradeMaxQuality[grade] = (qualities as JsonTree)?.Count ?? 0;
        return _heroGradeMaxQuality;
    }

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

    /// <summary>What one of the player's heroes wears in a slot now, or null.</summary>
    public static JsonTree? GetHeroEquip(string hero_id, int slot) =>
        GetHeroEquip(GlobalManager.main_actor?.GetPropController()?.GetSubJsonTree("heroView.had." + hero_id), slot);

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
        if (hero.GetInt("soul_stone", -1) is var stones and not -1
            && ConfigManager.GetConfig("hero", id)?.GetString("soulstone") is { Length: > 0 } stone)
            changes["bagView.item_list." + stone] = stones < 1 ? null : stones;
        Object.GetPropController()!.UpdatePropertySet(changes);
        Object.FireEvent("hero_count_change", JsonTree.Empty);
    }
}
