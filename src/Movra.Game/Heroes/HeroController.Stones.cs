namespace Movra.Game;

// Soul stones: each hero has his own, and universal ones can be exchanged for them.
public partial class HeroController
{
    /// <summary>The player's hero whose soul stone an item is; null when he doesn't have him.</summary>
    public JsonTree? GetHeroByStoneId(string stone_id) =>
        GetOwnHeros().FirstOrDefault(hero => ConfigManager.GetConfig("hero", hero.GetString("id"))?.GetString("soulstone") == stone_id);

    /// <summary>The universal stone that can be exchanged for a hero's; null when there is none, or the exchange is still locked.</summary>
    public static string? GetHeroSStrong(string hero_id)
    {
        if (hero_id.Length == 0 || !GlobalManager.main_actor!.GetFeatureController()!.CheckFeatureIsUnlock("HEROS"))
            return null;
        return (ConfigManager.GetConfig("heros_exchang") ?? JsonTree.Empty)
            .FirstOrDefault(row => row.Value is JsonTree heroes && heroes.GetInt($"{hero_id}S.exchang") == 1).Key;
    }
}
