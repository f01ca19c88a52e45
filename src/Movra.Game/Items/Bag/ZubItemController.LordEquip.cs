namespace Movra.Game;

// Lord's equipment: returns its effects and the texts that describe them.
public partial class ZubItemController
{
    public static JsonTree GetLordEquipProp(string? itemID) =>
        GetLordEquipProp(ConfigManager.GetConfig("kelda_eq_effect", itemID));

    /// <summary>
    /// Returns the effects of the given table rows as buffs. Each key consists of the buff's target and the effect,
    /// such as "10_spd_build".
    /// </summary>
    public static JsonTree GetLordEquipProp(JsonTree? effectCfg)
    {
        var props = new JsonTree();
        foreach (var row in (effectCfg ?? JsonTree.Empty).Values.OfType<JsonTree>())
            if (row.GetSubJsonTree("effect") is { } effects)
                foreach (var (name, _) in effects)
                    props[$"{row.GetInt("target_f")}_{name}"] = effects.GetFloat(name);
        return props;
    }

    /// <summary>Returns a line of text for each positive effect of an item.</summary>
    /// <param name="valuePrefix">A prefix for the values, such as a colour tag.</param>
    public static List<string> GetLordEquipPropStrList(string itemID, string valuePrefix)
    {
        var props = GetLordEquipProp(itemID);
        return [.. props.GetKeys().Where(key => props.GetFloat(key) > 0)
            .Select(key =>
                $"{Localization.Get("buff_name_" + key)}  {valuePrefix}{PropertyFormatMgr.FormatPropValue(key, props.GetFloat(key))}[-]")];
    }

    /// <summary>
    /// Returns a line of text for each effect that changes if <paramref name="eq2"/> replaces <paramref name="eq1"/>:
    /// gains in green, losses in red. Returns null if both are missing.
    /// </summary>
    public static List<string>? GetCompareLordEquipPropStrList(JsonTree? eq1, JsonTree? eq2)
    {
        if (eq1 is not { IsEmpty: false } && eq2 is not { IsEmpty: false })
            return null;
        var (old, next) = (GetPropsWithGems(eq1), GetPropsWithGems(eq2));
        var lines = new List<string>();
        foreach (var key in old.GetKeys().Union(next.GetKeys()))
        {
            var change = next.GetFloat(key) - old.GetFloat(key);
            if (change == 0)
                continue;
            var value = PropertyFormatMgr.FormatPropValue(key, change);
            var (color, sign) = change > 0 ? ("[00FF00]", "+") : ("[C83B3B]", "");
            lines.Add($"{color}{Localization.Get("buff_name_" + key)}  {sign}{value}[-]");
        }
        return lines;
    }

    private static JsonTree GetPropsWithGems(JsonTree? piece)
    {
        var props = GetLordEquipProp(piece?.GetString("id"));
        props.AddNumberic(LordEquipData.GetGemEffect(piece?.GetSubJsonTree("gem")), true);
        return props;
    }
}
