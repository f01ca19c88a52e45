/*
 * Supplies what the hallow screens share: the enlarged icon with its name, the rules button and
 * the texts for buffs and special effects. The texts come from config alone, through the static
 * methods of HallowController, so they also work for hallows that the player doesn't have.
 * Subclasses that override OnStart must call the base, or the rules button stays dead.
 */
namespace Movra.Game;

/// <summary>Base of the screens that show one hallow enlarged, above a list of hallows.</summary>
public abstract class HallowScreen : PlayerScreen
{
    protected static HallowController hallowCtl => Player.GetHallowrController();

    internal static string NameOf(string id) => Text(ConfigManager.GetConfig("item", id)?.GetString("name") ?? id);

    /// <summary>
    /// Uses only the first entry of the hallow's effects; a hallow without entries gives an empty
    /// tree, and so empty texts.
    /// </summary>
    protected static JsonTree EffectOf(string id) =>
        HallowController.getHallowEffectConfig(id).Rows().FirstOrDefault().Row ?? JsonTree.Empty;

    protected static string BuffText(string id) =>
        string.Join('\n', HallowController.BuffsOf(EffectOf(id)).Select(buff =>
            $"{Text("buff_name_" + buff.Key)} [6CD14F]"
            + $"{(buff.Value > 0 ? "+" : "")}{PropertyFormatMgr.FormatPropValue(buff.Key, buff.Value)}[-]"));

    protected static string SpecialEffectText(string id) =>
        EffectOf(id).GetString("extra_effect") is { Length: > 0 } key
            ? $"[FE8023]{Text("word_specialEffect")}[-]\n{Text(key)}"
            : "";

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("DetailBtn",
            static () => UIRule.Show(RULE_TYPE.COMMON, Text("Super_hallow_rules"), "word_ruleDescription"));
    }

    /// <param name="id">The hallow's id; empty to show none.</param>
    protected void ShowLarge(string id)
    {
        xWidget<XHallowItem>("cur_hallow").Show(id);
        SetText("label_name", id == "" ? "" : NameOf(id));
    }
}
