namespace Movra.Game;

// What lord's equipment does, and how the player is told of a change.
public partial class ZubItemController
{
    public static JsonTree GetLordEquipProp(string? itemID) =>
        GetLordEquipProp(ConfigManager.GetConfig("kelda_eq_effect", itemID));

    /// <summary>The effects of rows as buffs, each named by what it applies to.</summary>
    public static JsonTree GetLordEquipProp(JsonTree? effectCfg)
    {
        var props = new JsonTree();
        foreach (var row in (effectCfg ?? JsonTree.Empty).Values.OfType<JsonTree>())
            if (row.GetSubJsonTree("effect") is { } effects)
                foreach (var (name, _) in effects)
                    props[$"{row.GetInt("target_f")}_{name}"] = effects.GetFloat(name);
        return props;
    }

    /// <summary>A line for each good effect of an item.</summary>
    /// <param name="flag">What stands before the value, like a colour.</param>
    public static List<string> GetLordEquipPropStrList(string itemID, string flag)
    {
        var props = GetLordEquipProp(itemID);
        return [.. props.GetKeys().Where(key => props.GetFloat(key) > 0)
            .Select(key =>
                $"{Localization.Get("buff_name_" + key)}  {flag}{PropertyFormatMgr.FormatPropValue(key, props.GetFloat(key))}[-]")];
    }

    /// <summary>
    /// What changes when one piece takes the place of another: gains in green, losses in red. Null without any piece.
    /// </summary>
    public static List<string>? GetCompareLordEquipPropStrList(JsonTree? eq1, JsonTree? eq2)
    {
        if (eq1 is not { IsEmpty: false } && eq2 is not { IsEmpty: false })
            return null;
        var (old, next) = (AllProps(eq1), AllProps(eq2));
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

    private static JsonTree AllProps(JsonTree? piece)
    {
        var props = GetLordEquipProp(piece?.GetString("id"));
        props.AddNumberic(LordEquipData.GetGemEffect(piece?.GetSubJsonTree("gem")), true);
        return props;
    }
}
