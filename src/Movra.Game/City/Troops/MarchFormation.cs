namespace Movra.Game;

/// <summary>The order in which the classes of soldiers line up in an army.</summary>
/// <param name="Number">The formation's number on the server; 0 for a placeholder that can't be chosen.</param>
/// <param name="Technology">The technology that has to be fully researched first; empty if none is needed.</param>
/// <param name="Badges">The badge sprites of the soldier classes, from front to back.</param>
internal sealed record MarchFormation(int Number, string TitleKey, string Icon, string Technology, string[] Badges)
{
    private const string InfantryBadge = "bubing_biao", CavalryBadge = "qibing_biao";
    private const string PikemanBadge = "qiangbing_biao", ArcherBadge = "gongbing_biao", MageBadge = "fashibing_biao";

    public static readonly MarchFormation[] All =
    [
        new(1, "queue_infantry", "HS1", "", [InfantryBadge, CavalryBadge, PikemanBadge, ArcherBadge, MageBadge]),
        new(2, "technology_name_BTCM5", "HS3", "BTCM5",
            [CavalryBadge, InfantryBadge, PikemanBadge, ArcherBadge, MageBadge]),
        new(3, "technology_name_BTCM6", "HS5", "BTCM6",
            [PikemanBadge, CavalryBadge, InfantryBadge, ArcherBadge, MageBadge]),
        new(0, "", "", "", []),
    ];

    public bool IsUnlocked(PropController store) => Technology.Length == 0
        || (ConfigManager.GetConfig("kelda_technology").GetJsonRecursive(Technology) is { IsEmpty: false } levels
            && store.GetInt("techView.tech." + Technology) >= levels.Count - 1);
}
