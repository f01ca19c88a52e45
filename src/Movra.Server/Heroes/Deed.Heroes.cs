namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>
    /// Gaining a hero, raising his level, adding a star, raising his quality, or strengthening his equipment; the
    /// target is the hero's id.
    /// </summary>
    public const string HeroGained = "hero_gained", HeroLevel = "hero_level", HeroStar = "hero_star",
        HeroQuality = "hero_breach",
        HeroEquipment = "hero_equipment";

    /// <summary>Making medals; the target is the medal's id.</summary>
    public const string HeroMedal = "hero_medal";
}
