using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Gives new players their heroes. Adds the heroes' power and the buffs of their bonds to the lord's.
/// </summary>
internal sealed class HeroesFeature : Feature
{
    /// <summary>Runs before the features that use heroes.</summary>
    public override int Order => -20;

    /// <summary>
    /// Gives the player the hero who represents the lord, and more heroes the higher the castle's level is. The heroes
    /// added first are the strongest.
    /// </summary>
    public override void InitializePlayer(Player player, JsonObject stage)
    {
        var castleLevel = stage.Int("castle");
        var head = player.Data.Text("lord.head");
        var candidates = player.Tables["hero"].Select(row => row.Key)
            .OrderBy(id => id != head)
                .ThenBy(id => player.IsNpc ? RandomExtensions.Hash(player.Id, long.Parse(id[1..])) : 0);
        foreach (var (index, id) in candidates.Take(Math.Max(1, castleLevel * 2 / 3)).Index())
        {
            var hero = player.AddHero(id);
            if (castleLevel > 1)
                Develop(hero, castleLevel - index / 2);
        }
        player.RecalculateHeroes([.. player.Heroes]);
    }

    /// <summary>
    /// Gives a hero to players who were created before the game had heroes. If the player lacks the hero who
    /// represents the lord, another of his heroes does so from now on.
    /// </summary>
    public override void CatchUp(Player player)
    {
        if (!player.Data.ContainsKey("hero_slot_view"))
            InitializePlayer(player, []);
        if (player.FindHero(player.LordHero) is null)
            player.Data.Set("lord.hero", player.Heroes.First().Id);
    }

    public override long Power(Player player) => player.Heroes.Sum(hero => hero.Power);

    public override IEnumerable<JsonObject?> Buffs(Player player) =>
        from bond in player.Data.At("fettersView.fettersInfo").Members()
        from level in bond.Value.Members()
        from buff in player.Tables["fetters"].At($"{bond.Key}.{level.Key}") as JsonArray ?? []
        from effect in buff.At("effect").Members()
        select new JsonObject { [$"{buff.Int("target_f")}_{effect.Key}"] = effect.Value!.DeepClone() };

    /// <summary>Gives a hero the quality, stars, level and equipment that are usual at a castle level.</summary>
    private static void Develop(Hero hero, int castleLevel)
    {
        var totalStars = Math.Clamp((castleLevel - 4) * 4 / 5, 0, hero.MaxQuality * Hero.MaxStar - 1);
        (hero.Record["quality"], hero.Record["star"]) = (totalStars / Hero.MaxStar + 1, totalStars % Hero.MaxStar + 1);
        hero.SetLevel(Math.Clamp(castleLevel * 5 / 2, 1, hero.MaxLevel));
        var rankSuffix = castleLevel < 10 ? "" : $"_{Math.Min(4, castleLevel / 5)}";
        for (var slot = 1; slot <= Math.Min(Hero.SlotCount, castleLevel / 3); slot++)
            hero.Player.Gain(new JsonObject { [$"HEQ{hero.Row.Int("hero_type")}_{slot}{rankSuffix}"] = 1 });
        hero.EquipBest();
    }

    [Measure]
    private static long HeroCount(Player player, string _) => player.Heroes.Count();

    /// <summary>Returns the level of the given hero or, without an id, the highest level of all.</summary>
    [Measure]
    private static long HeroLevel(Player player, string id) => Best(player, id, hero => hero.Level);

    [Measure]
    private static long HeroStars(Player player, string id) => Best(player, id, hero => hero.Star);

    [Measure]
    private static long HeroQuality(Player player, string id) => Best(player, id, hero => hero.Quality);

    [Measure]
    private static long HeroPieces(Player player, string id) =>
        Matching(player, id).Sum(hero => hero.EquippedPieces.Count());

    /// <summary>Returns 1 if the player has made the given medal.</summary>
    [Measure]
    private static long MedalMade(Player player, string id) => Math.Min(1, player.GetTally(Deed.HeroMedal, id));

    private static int Best(Player player, string id, Func<Hero, int> value) =>
        Matching(player, id).Select(value).DefaultIfEmpty().Max();

    private static IEnumerable<Hero> Matching(Player player, string id) =>
        player.Heroes.Where(hero => id == "" || hero.Id == id);
}
