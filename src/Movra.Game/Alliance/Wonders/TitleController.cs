namespace Movra.Game;

/// <summary>Looks up the effects of kingdom titles and of wonders.</summary>
public partial class TitleController : XActorBehaviour
{
    /// <summary>
    /// The values of the column "buff_effect": effects for holding a wonder, and effects that also need a fort or flag
    /// beside it.
    /// </summary>
    public const int Occupation = 1, Border = 2;

    /// <summary>
    /// Collects the effects of the given rows in one tree. Each effect has a "target_f" and a "value".
    /// </summary>
    public static JsonTree CollectEffects(IEnumerable<JsonTree> entries)
    {
        var effects = new JsonTree();
        foreach (var entry in entries)
            foreach (var (key, value) in entry.SubTree("effect_show"))
                effects[$"{entry.GetInt("target_f")}_{key}"] = JsonTree.Create("target_f", entry.GetInt("target_f"),
                    "value", value);
        return effects;
    }

    public static JsonTree GetEffects(string titleId) =>
        CollectEffects(ConfigManager.Row("kelda_kingdom_title", titleId).SubTrees().Select(static entry => entry.Row));

    public static IEnumerable<JsonTree> GetEffectRows(string wonderId) =>
        ConfigManager.Row(Wonders.IsAncient(wonderId) ? "ancient_title" : "kelda_kingdom_title", wonderId).SubTrees()
            .Select(static entry => entry.Row);

    /// <param name="isAlone">1 if the holder has all wonders of this type, which strengthens the effects.</param>
    public static List<string> GetEffectsDesc(string wonderId, int isAlone) =>
        [.. GetBonuses(wonderId, isAlone)
            .Select(static bonus => $"{Localization.Get(bonus.Key)} +{bonus.Value * 100:0}%")];

    /// <param name="buffKeys">The text keys of the effects' names.</param>
    /// <param name="buffEffect">The effects to describe: <see cref="Occupation"/> or <see cref="Border"/>.</param>
    /// <param name="isAlone">1 if the holder has all wonders of this type, which strengthens the effects.</param>
    public static List<string> GetEffectsDescByET(string wonderId, out List<string> buffKeys, int buffEffect,
        int isAlone)
    {
        var bonuses = GetBonuses(wonderId, isAlone).Where(bonus => bonus.Kind == buffEffect).ToList();
        buffKeys = bonuses.ConvertAll(static bonus => bonus.Key);
        return bonuses.ConvertAll(static bonus =>
            $"{Localization.Get(bonus.Key)} +{Wonders.FormatPercent(bonus.Value)}");
    }

    private static IEnumerable<(string Key, float Value, int Kind)> GetBonuses(string wonderId, int isAlone) =>
        from entry in GetEffectRows(wonderId)
        where entry.GetInt("judge") == 1
        from key in entry.SubTree("effect_show").Keys.Take(1)
        let factor = isAlone == 1 ? 1 + Wonders.Row(wonderId).GetFloat("monopoly_effect") : 1
        select ($"buff_name_{entry.GetInt("target_f")}_{key}", factor * entry.GetFloat("effect_show." + key),
            entry.GetInt("buff_effect", Occupation));
}
