namespace Movra.Game;

// Shows the effects of a building, and how the next level changes them.
public partial class XBuildingPublicInfo
{
    private const string EffectStyle = "build_upgrade_effect/title";

    /// <summary>Shows the effects of a building and of its next level.</summary>
    /// <param name="curCfg">The row of the current level; null if the building doesn't exist yet.</param>
    /// <param name="nextCfg">The row of the next level. At the highest level, pass the same object as for <paramref
    /// name="curCfg"/>.</param>
    public void ShowEffectLayout(XLayout layout, string buildingType, int build_lv, JsonTree? curCfg,
        JsonTree? nextCfg)
    {
        xLabel("desTip").SetTextKey("castle_explain_" + buildingType);
        var isHighest = curCfg is not null && ReferenceEquals(curCfg, nextCfg);
        xLabel("NextLabel").Text = isHighest ? Localization.Get("Watchtower_35")
            : curCfg is null ? Localization.Get("castle_construction")
            : build_lv >= BuildingScreens.MaxLevelWithoutStars ? Localization.Get("upgrade_Star_Next")
            : string.Format(CultureInfo.InvariantCulture, Localization.Get("prison_48"), "Lv." + (build_lv + 1));
        if ((curCfg ?? nextCfg) is not { } shown)
            return;
        ShowEfeectLayout(
            layout, shown.GetSubJsonTree("effect_show"), isHighest ? null : nextCfg?.GetSubJsonTree("effect_show"),
            shown.GetString("effect.p_target"));
        if ((nextCfg ?? shown).GetString("extra_effect") is { Length: > 0 } extra)
            AddLine(layout).AddText(Localization.Get(extra));
    }

    /// <summary>Adds a line for each effect, with its current value and its change at the next level.</summary>
    public void ShowEfeectLayout(XLayout layout, JsonTree? currentEffects, JsonTree? nextEffects,
        string producedResource)
    {
        layout.dir = XLayout.Direction.Vertical;
        foreach (var (key, _) in nextEffects is { IsEmpty: false } ? nextEffects : currentEffects ?? JsonTree.Empty)
        {
            var growth = GetNextEffectValStr(currentEffects, nextEffects, producedResource, key);
            var value = GetEffectValue(currentEffects, key);
            if (value.Length == 0 || (nextEffects is not null && growth.Length == 0))
                value = GetEffectValue(nextEffects, key);
            if (IsProduction(key) && TryRead(value, out var production))
                value = NumberFormat.ApplyYieldBuffs(production, producedResource)
                    .ToString(CultureInfo.InvariantCulture);
            AddLine(layout).AddWidget("line_style", out var line);
            line!.GetWidget<Label>("name").SetTextKey(key);
            if (line.FindWidget<Label>("value") is { } label)
                label.Text = NumberFormat.Grouped(Localization.Get(value))
                    + (growth.Length > 0 ? " [6CD14F]" + NumberFormat.Grouped(growth) : "");
        }
    }

    /// <summary>
    /// Returns the value of an effect, including the player's buffs. Returns an empty text if there is no such effect.
    /// </summary>
    public string GetEffectValue(JsonTree? currentEffects, string key) => currentEffects is null ? ""
        : GetBuffKey(key) is { } buff
        ? NumberFormat.ApplyBuff(currentEffects.GetInt(key), buff).ToString(CultureInfo.InvariantCulture)
        : currentEffects.GetString(key);

    /// <summary>
    /// Returns how much the next level changes an effect, such as "+5%". The text is empty if nothing changes or the
    /// values can't be compared.
    /// </summary>
    public static string GetNextEffectValStr(JsonTree? currentEffects, JsonTree? nextEffects, string producedResource,
        string key)
    {
        if (nextEffects is null)
            return "";
        var currentText = currentEffects?.GetString(key) ?? "";
        var nextText = nextEffects.GetString(key);
        if (nextText.Contains('%'))
        {
            // Return nothing for an effect that starts with the next level, because there is no value to compare with.
            if (currentText.Length == 0)
                return "";
            if (TryRead(currentText, out var from) && TryRead(nextText, out var to))
                return GetNumOffsetString(from, to) is { Length: > 0 } growth ? growth + "%" : "";
            GlobalManager.LogException(
                new FormatException($"{key}: {currentText} {nextText}"),
                JsonTree.Create("next_effect", nextEffects, "effect", currentEffects, "key", key));
            return "";
        }
        if (IsProduction(key))
            return GetNumOffsetString(
                NumberFormat.ApplyYieldBuffs(currentEffects?.GetFloat(key) ?? 0, producedResource),
                NumberFormat.ApplyYieldBuffs(nextEffects.GetFloat(key), producedResource));
        if (GetBuffKey(key) is { } buff)
            return GetNumOffsetString(NumberFormat.ApplyBuff(currentEffects?.GetInt(key) ?? 0, buff),
                NumberFormat.ApplyBuff(nextEffects.GetInt(key), buff));
        return TryRead(currentText, out var currentNumber) && TryRead(nextText, out var nextNumber)
            ? GetNumOffsetString(currentNumber, nextNumber) : "";
    }

    /// <summary>Returns the difference of two numbers with its sign, or an empty text if they are equal.</summary>
    public static string GetNumOffsetString(float current, float next) =>
        next - current is not 0 and var growth
            ? (growth > 0 ? "+" : "") + growth.ToString("G7", CultureInfo.InvariantCulture)
            : "";

    private static XLayout AddLine(XLayout layout) => layout.AddHorizontal().SetCSSTag(EffectStyle);

    /// <summary>Whether an effect is the output or the capacity of a field or house.</summary>
    private static bool IsProduction(string key) => key is "p_speed" or "h_limit";

    /// <summary>Returns the key of the buff that increases an effect, or null if there is none.</summary>
    private static string? GetBuffKey(string key) => key switch
    {
        "every_soldier_limit" => BuffKeys.TRAIN_SCALING,
        "contain_ws_num" => BuffKeys.CONTAIN_WS_S,
        "limit_res" => BuffKeys.CY_CELLAR,
        _ => null,
    };

    private static bool TryRead(string text, out float number) =>
        float.TryParse(text.Replace("%", "", StringComparison.Ordinal), CultureInfo.InvariantCulture, out number);
}
