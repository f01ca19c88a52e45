namespace Movra.Server;

internal static partial class Deed
{
    /// <summary>
    /// A hero joined, gained levels or a star, reached the next quality, or had a piece of equipment strengthened. The
    /// target is the hero.
    /// </summary>
    public const string HeroGained = "hero_gained", HeroLevel = "hero_level", HeroStar = "hero_star",
        HeroBreach = "hero_breach",
        HeroEquipment = "hero_equipment";

    /// <summary>A medal was made. The target is the item.</summary>
    public const string HeroMedal = "hero_medal";
}
