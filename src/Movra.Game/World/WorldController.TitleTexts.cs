namespace Movra.Game;

// The names and effects of a kingdom's titles.
public partial class WorldController
{
    public static List<string> GetKingdomTitleBuffDes(int titleId) =>
    [
        .. from entry in ConfigManager.Row("kelda_kingdom_title", $"{titleId}").SubTrees()
           let effects = entry.Row.SubTree("effect_show")
           from key in effects.GetKeys().Take(1)
           let sign = entry.Row.GetInt("judge") == 1 ? '+' : '-'
           select $"{Localization.Get($"buff_name_{entry.Row.GetInt("target_f")}_{key}")}{sign}{effects.GetFloat(key) * 100:0}%",
    ];

    public static string GetKingdomTitleNameAndBuffDes(int titleId) =>
        string.Join('\n', GetKingdomTitleBuffDes(titleId).Prepend(Localization.Get($"kingdom_title_{titleId}")));
}
