using System.Text.Json.Nodes;

namespace Movra.Server;

// Heroes: finds, adds and updates the player's heroes.
internal sealed partial class Player
{
    private readonly List<Hero> _newHeroes = [];

    public IEnumerable<Hero> Heroes =>
        Data.GetOrAdd("heroView.had").Select(hero => new Hero(this, hero.Key, hero.Value!.AsObject()));

    /// <summary>The heroes' equipment in the bag, by the unique numbers of the pieces.</summary>
    public JsonObject HeroEquipmentInBag => Data.GetOrAdd("bagView.hero_equip_new");

    public MagicDoor MagicDoor => new(this);

    public Hero? FindHero(string id) =>
        Data.GetOrAdd("heroView.had")[id] is JsonObject record ? new Hero(this, id, record) : null;

    /// <summary>Returns the hero whom a request names; refuses if the player doesn't have him.</summary>
    public Hero GetHero(string id) => FindHero(id) ?? throw RefusalException.Impossible();

    /// <summary>Summons a hero for his soul stones, which clients deduct themselves.</summary>
    public Hero Summon(string id)
    {
        if (FindHero(id) != null || SummonPrice(id) < 1)
            throw RefusalException.Impossible();
        var stone = _tables["hero"][id].Text("soulstone");
        ChangeGoodsSilently(stone, -SummonPrice(id));
        var hero = AddHero(id);
        hero.Record["soul_stone"] = GetOwnedAmount(stone);
        RecalculateHeroes();
        return hero;
    }

    /// <summary>
    /// Adds a new hero without reporting him to the client. Use <see cref="Gain"/> for a reward, because it reports the
    /// hero.
    /// </summary>
    public Hero AddHero(string id)
    {
        var row = _tables["hero"][id];
        Data.GetOrAdd("heroView.had")[id] = new JsonObject
        {
            ["id"] = id, ["lv"] = 1, ["exp"] = 0, ["star"] = row.Int("star"), ["max_star"] = Hero.MaxStar,
            ["military_lv"] = 1, ["quality"] = row.Int("quality"), ["brech"] = 0,
        };
        var hero = GetHero(id);
        hero.Recalculate();
        CountDeed(Deed.HeroGained, 1, id);
        return hero;
    }

    /// <summary>
    /// Updates everything that depends on the changed heroes: their skills and power, the levels of heroes in the magic
    /// door, and the lord's power.
    /// </summary>
    /// <returns>The given heroes, and those whose level in the magic door has changed.</returns>
    public List<Hero> RecalculateHeroes(params ReadOnlySpan<Hero> changed)
    {
        List<Hero> affected = [.. changed, .. MagicDoor.Update()];
        affected.ForEach(hero => hero.Recalculate());
        RecalculatePower();
        return affected;
    }

    public long SummonPrice(string id) =>
        _tables["hero_soulstone"]
            .Long($"{id}.{_tables["hero"][id].Int("quality")}.{_tables["hero"][id].Int("star")}");

    /// <summary>
    /// Adds a hero the given number of times. Each time that the player already has him, adds the soul stones for
    /// summoning him instead.
    /// </summary>
    private void GainHero(string id, long count)
    {
        if (count > 0 && FindHero(id) == null)
        {
            _newHeroes.Add(AddHero(id));
            RecalculateHeroes();
            count--;
        }
        ChangeGoods(_tables["hero"][id].Text("soulstone"), count * SummonPrice(id));
    }

    private void ReportHeroes(JsonArray changes)
    {
        foreach (var hero in _newHeroes)
            changes.Add(new JsonObject { ["itemId"] = hero.Id, ["num"] = 0, ["diff"] = 0,
                ["newHeroInfo"] = hero.Record.DeepClone() });
    }
}
