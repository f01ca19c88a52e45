namespace Movra.Game;

// What a building does, and what its next level adds.
public partial class XBuildingPublicInfo
{
    private const string EffectStyle = "build_upgrade_effect/title";

    /// <summary>Describes a building and its next level.</summary>
    /// <param name="curCfg">The level's row; null before the first level.</param>
    /// <param name="nextCfg">The next level's row; that of the level itself when it is the highest.</param>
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

    /// <summary>An effect as the player has it; an empty text when there is none.</summary>
    public string GetEffectValue(JsonTree? effect, string key) => effect is null ? ""
        : ScalingOf(key) is { } buff
        ? NumberFormat.Buffed(effect.GetInt(key), buff).ToString(CultureInfo.InvariantCulture)
        : effect.GetString(key);

    /// <summary>How much an effect grows with the next level.</summary>
    public static string GetNextEffectValStr(JsonTree? effect, JsonTree? next_effect, string p_target, string key)
    {
        if (next_effect is null)
            return "";
        var now = effect?.GetString(key) ?? "";
        var next = next_effect.GetString(key);
        if (next.Contains('%'))
        {
            // An effect that begins with the next level has nothing to grow from.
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
        if (ScalingOf(key) is { } buff)
            return GetNumOffsetString(NumberFormat.Buffed(effect?.GetInt(key) ?? 0, buff),
                NumberFormat.Buffed(next_effect.GetInt(key), buff));
        return TryRead(now, out var own) && TryRead(next, out var later) ? GetNumOffsetString(own, later) : "";
    }

    /// <summary>A difference with its sign; an empty text for none.</summary>
    public static string GetNumOffsetString(float cur, float next) =>
        next - cur is not 0 and var growth
            ? (growth > 0 ? "+" : "") + growth.ToString("G7", CultureInfo.InvariantCulture)
            : "";

    private static XLayout AddLine(XLayout layout) => layout.AddHorizontal().SetCSSTag(EffectStyle);

    /// <summary>The buff that scales an effect, or null.</summary>
    private static string? ScalingOf(string key) => key switch
    {
        "every_soldier_limit" => BuffKeys.TRAIN_SCALING,
        "contain_ws_num" => BuffKeys.CONTAIN_WS_S,
        _ => null,
    };

    private static bool TryRead(string text, out float number) =>
        float.TryParse(text.Replace("%", "", StringComparison.Ordinal), CultureInfo.InvariantCulture, out number);
}
