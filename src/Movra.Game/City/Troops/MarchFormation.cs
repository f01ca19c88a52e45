namespace Movra.Game;

/// <summary>The order in which the classes of soldiers line up in an army.</summary>
/// <param name="Number">The formation's number on the server; 0 for a placeholder that can't be chosen.</param>
/// <param name="Technology">The technology that has to be fully researched first; empty if none is needed.</param>
/// <param name="Badges">The badge sprites of the soldier classes, from front to back.</param>
internal sealed record MarchFormation(int Number, string Title, string Icon, string Technology, string[] Badges)
{
    private const string Foot = "bubing_biao", Horse = "qibing_biao", Pike = "qiangbing_biao", Bow = "gongbing_biao";
    private const string Mage = "fashibing_biao";

    public static readonly MarchFormation[] All =
    [
        new(1, "queue_infantry", "HS1", "", [Foot, Horse, Pike, Bow, Mage]),
        new(2, "technology_name_BTCM5", "HS3", "BTCM5", [Horse, Foot, Pike, Bow, Mage]),
        new(3, "technology_name_BTCM6", "HS5", "BTCM6", [Pike, Horse, Foot, Bow, Mage]),
        new(0, "", "", "", []),
    ];

    public bool IsUnlocked(PropController store) => Technology.Length == 0
        || (ConfigManager.GetConfig("kelda_technology").GetJsonRecursive(Technology) is { IsEmpty: false } levels
            && store.GetInt("techView.tech." + Technology) >= levels.Count - 1);
}
