namespace Movra.Game;

// Shows the effects of a building and what the next level adds.
public partial class XBuildingPublicInfo
{
    private const string EffectStyle = "build_upgrade_effect/title";

    /// <summary>Shows the effects of a building and of its next level.</summary>
    /// <param name="curCfg">The configuration of the current level; null if the building doesn't exist yet.</param>
    /// <param name="nextCfg">The configuration of the next level. At the highest level, pass the same object as for
    /// <paramref name="curCfg"/>.</param>
    public void ShowEffectLayout(XLayout layout, string build_id, int build_lv, JsonTree? curCfg, JsonTree? nextCfg)
    {
        xLabel("desTip").SetTextKey("castle_explain_" + build_id);
        var isHighest = curCfg is not null && ReferenceEquals(curCfg, nextCfg);
        xLabel("NextLabel").Text = isHighest ? Localization.Get("Watchtower_35")
            : curCfg is null ? Localization.Get("castle_construction")
            : build_lv >= BuildingScreens.LastPlainLevel ? Localization.Get("upgrade_Star_Next")
            : string.Format(CultureInfo.InvariantCulture, Localization.Get("prison_48"), "Lv." + (build_lv + 1));
        if ((curCfg ?? nextCfg) is not { } shown)
            return;
        ShowEfeectLayout(
            layout, shown.GetSubJsonTree("effect_show"), isHighest ? null : nextCfg?.GetSubJsonTree("effect_show"),
            shown.GetString("effect.p_target"));
        if ((nextCfg ?? shown).GetString("extra_effect") is { Length: > 0 } extra)
            AddLine(layout).AddText(Localization.Get(extra));
    }

    /// <summary>Adds a line for each effect.</summary>
    public void ShowEfeectLayout(XLayout layout, JsonTree? effect, JsonTree? next_effect, string p_target)
    {
        layout.dir = XLayout.Direction.Vertical;
        foreach (var (key, _) in next_effect is { IsEmpty: false } ? next_effect : effect ?? JsonTree.Empty)
        {
            var growth = GetNextEffectValStr(effect, next_effect, p_target, key);
            var value = GetEffectValue(effect, key);
            if (value.Length == 0 || (next_effect is not null && growth.Length == 0))
                value = GetEffectValue(next_effect, key);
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
    public string GetEffectValue(JsonTree? effect, string key) => effect is null ? ""
        : GetBuffKey(key) is { } buff
        ? NumberFormat.ApplyBuff(effect.GetInt(key), buff).ToString(CultureInfo.InvariantCulture)
        : effect.GetString(key);

    /// <summary>
    /// Returns how much the next level changes an effect, such as "+5%". The text is empty if nothing changes or the
    /// values can't be compared.
    /// </summary>
    public static string GetNextEffectValStr(JsonTree? effect, JsonTree? next_effect, string p_target, string key)
    {
        if (next_effect is null)
            return "";
        var now = effect?.GetString(key) ?? "";
        var next = next_effect.GetString(key);
        if (next.Contains('%'))
        {
            // An effect that starts with the next level has no previous value to compare with.
            if (now.Length == 0)
                return "";
            if (TryRead(now, out var from) && TryRead(next, out var to))
                return GetNumOffsetString(from, to) is { Length: > 0 } growth ? growth + "%" : "";
            GlobalManager.LogException(
                new FormatException($"{key}: {now} {next}"),
                JsonTree.Create("next_effect", next_effect, "effect", effect, "key", key));
            return "";
        }
        if (key == "p_speed")
        {
            var buffs = Player.GetZubBuffController();
            return GetNumOffsetString(
                buffs.GetBuildEffectValueWithBuff(key, effect?.GetFloat(key) ?? 0, p_target, true),
                buffs.GetBuildEffectValueWithBuff(key, next_effect.GetFloat(key), p_target, true));
        }
        if (GetBuffKey(key) is { } buff)
            return GetNumOffsetString(NumberFormat.ApplyBuff(effect?.GetInt(key) ?? 0, buff),
                NumberFormat.ApplyBuff(next_effect.GetInt(key), buff));
        return TryRead(now, out var currentNumber) && TryRead(next, out var nextNumber)
            ? GetNumOffsetString(currentNumber, nextNumber) : "";
    }

    /// <summary>Returns the difference of two numbers with its sign, or an empty text if they are equal.</summary>
    public static string GetNumOffsetString(float cur, float next) =>
        next - cur is not 0 and var growth
            ? (growth > 0 ? "+" : "") + growth.ToString("G7", CultureInfo.InvariantCulture)
            : "";

    private static XLayout AddLine(XLayout layout) => layout.AddHorizontal().SetCSSTag(EffectStyle);

    /// <summary>Returns the key of the buff that increases an effect, or null if there is none.</summary>
    private static string? GetBuffKey(string key) => key switch
    {
        "every_soldier_limit" => BuffKeys.TRAIN_SCALING,
        "contain_ws_num" => BuffKeys.CONTAIN_WS_S,
        _ => null,
    };

    private static bool TryRead(string text, out float number) =>
        float.TryParse(text.Replace("%", "", StringComparison.Ordinal), CultureInfo.InvariantCulture, out number);
}
