/*
 * Builds a list of blocks and draws a card for each one that has lines. UpdateEffects picks the
 * blocks by the type of wonder and the kind of map, CreateLines turns effect trees into lines, and
 * ShowBlock draws a card. An effect's key joins its target and its name, as in "1_atk_p", and both
 * the text key and the icon are derived from it.
 */
namespace Movra.Game;

// Shows the effects of holding the wonder, in blocks of the template part "wondereffects".
public partial class UIWonderDetail
{
    /// <summary>
    /// Used when the configuration names no icon. The first word found inside the key wins, so the
    /// order matters for a key that contains several: "1_atk_p" reaches "atk_p" and gets
    /// "icon_gongji".
    /// </summary>
    private static readonly (string Word, string Icon)[] s_icons =
    [
        ("hp", "icon_shengmingli"), ("atk_m", "icon_mofagongji"), ("def_m", "icon_mofafangyuli"),
        ("atk_p", "icon_gongji"), ("def_p", "icon_fangyuli"), ("technology", "icon_yanfasudu"),
        ("atk_a", "icon_juntuangongjili"), ("spd_build", "icon_build"),
    ];

    /// <summary>
    /// A configured icon comes first, unless it is empty. If no word matches either, Array.Find
    /// returns a default pair whose icon is null, and ShowBlock then uses "star".
    /// </summary>
    private static string? GetEffectIconName(string key) =>
        ConfigManager.Row("kelda_buff_type", key).GetString("pic_key") is { Length: > 0 } icon
        ? icon
        : Array.Find(s_icons, entry => key.Contains(entry.Word, StringComparison.Ordinal)).Icon;

    private static List<EffectLine> CreateLines(JsonTree effects) =>
        [.. effects.SubTrees()
            .Select(static effect =>
                new EffectLine("buff_name_" + effect.Key, Wonders.FormatValue(effect.Row),
                    GetEffectIconName(effect.Key)))];

    /// <summary>
    /// A row without "buff_effect" counts as an occupation effect. CollectEffects keys by target
    /// and effect, so of two rows with the same pair, the later one replaces the earlier.
    /// </summary>
    private JsonTree GetEffects(int buff_effect) => TitleController.CollectEffects(
        TitleController.GetEffectRows(wonderId)
            .Where(entry => entry.GetInt("buff_effect", TitleController.Occupation) == buff_effect));

    private void UpdateEffects()
    {
        var monopoly = Wonders.Row(wonderId).GetFloat("monopoly_effect");
        // Off the new map there is no rule, which hides the first block's detail button. The last
        // range relies on the order of WonderType.
        var rule = !GlobalManager.IS_NEW_MAP ? null : mtp switch
        {
            WonderType.Big => "notice_active_benefit_rule",
            WonderType.Small or WonderType.Mid => "occupy_eff_desc",
            >= WonderType.TypeAncientCamp => "get_hp_tips2",
            _ => null,
        };
        // On the new map, temples take their effects from the lists of buff ids in the reply, one
        // for now and one for next, instead of from the title rows. For other wonders, the third
        // block gets its line only if the monopoly bonus is above 0, and its title is marked
        // invalid until the holder has all wonders of the type.
        List<EffectBlock> blocks = mtp == WonderType.Temple && GlobalManager.IS_NEW_MAP
            ?
            [
                new(Text("effect_strengthen_now"), CreateLines(Wonders.GetTempleEffects(data.GetIntList("buff_ids")))),
                new(Text("effect_strengthen_next"),
                    CreateLines(Wonders.GetTempleEffects(data.GetIntList("temple_list." + wonderId)))),
            ]
            :
            [
                new(Text("occupy_eff"), CreateLines(GetEffects(TitleController.Occupation)), rule),
                new(Text("border_eff"), CreateLines(GetEffects(TitleController.Border)), "border_eff_desc"),
                new(Text("occupy_all_eff") + (data.GetInt("isAlone") == 1 ? "" : $" ({Text("buff_invalid")})"),
                    monopoly > 0 ? [new EffectLine("buff_benefit", FormatPercent(monopoly))] : [], "occupy_eff_desc2"),
            ];
        var honour = Wonders.GetHonour(wonderId).ConvertAll(static line => new EffectLine(line.Key, $"+{line.Value}"));
        blocks.Add(new EffectBlock(Text("wonder_honour"), honour, "get_hp_tips1"));
        // Empty blocks are dropped here, so the steps above can add a block without checking it. A
        // wonder without border effects simply has no border card.
        List("EffectList").Fill(blocks.FindAll(static block => block.Lines.Count > 0), ShowBlock);
    }

    private static void ShowBlock(SceneObject card, EffectBlock block)
    {
        card.SetText("Title", block.Title);
        card.SetActive("EffectDetail", block.Rule != null);
        // The listener is set even if the rule is null, but the button is hidden in that case.
        card.Need("EffectDetail").SetListener(() => Wonders.ShowRule(block.Rule!));
        card.GetWidget<XList>("lines").Fill(block.Lines, static (cell, line) =>
        {
            cell.GetWidget<Sprite>("icon").SetSpriteName(line.Icon ?? "star");
            cell.SetText("name", Text(line.Key));
            cell.SetText("value", line.Value);
        });
    }

    private sealed record EffectLine(string Key, string Value, string? Icon = null);

    private sealed record EffectBlock(string Title, List<EffectLine> Lines, string? Rule = null);
}
