namespace Movra.Game;

/// <summary>An order in which the classes of soldiers line up.</summary>
/// <param name="Number">What the server calls it; 0 for a place that isn't open.</param>
/// <param name="Technology">What has to be researched to its end first; empty for nothing.</param>
/// <param name="Badges">The classes, the front first.</param>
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
