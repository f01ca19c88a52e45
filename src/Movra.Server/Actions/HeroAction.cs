using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Summons, trains and equips heroes.</summary>
internal sealed partial class HeroAction : GameAction
{
    public void summonHero()
    {
        var hero = Player.Summon(Form.Id("hero_id"));
        Reply["summon"] = new JsonObject { [hero.Id] = hero.Record.DeepClone() };
        ReportHero(hero);
    }

    public void UpLv() => ChangeHero("heroId", hero => hero.LevelUpTo(Form.Int("lv")));

    public void lvUp() => ChangeHero("hero_idu", hero => hero.AddExperience(RequestedCounts("item")));

    public void lvUpStar() => ChangeHero("hero_idu", hero => hero.AddStar());

    /// <summary>
    /// Trains a hero for the next quality. With type 2, repeats this until he reaches it or the items run out.
    /// </summary>
    public void breachHero() => ChangeHero("hero_id", hero =>
    {
        var (steps, spent, hasBreached) = hero.Train(untilDone: Form.Int("type", 1, 2) == 2);
        (Reply["add_times"], Reply["del_item_list"], Reply["break_flag"]) = (steps, spent, hasBreached);
        (Reply["quality"], Reply["brech"]) = (hero.Quality, hero.Record.Int("brech"));
    });

    public void resetHeroLv()
    {
        ListsCurrenciesAsItems = true;
        ChangeEquipment("heroId", hero => hero.Reset());
    }

    /// <summary>Exchanges universal soul stones for those of one of the player's heroes.</summary>
    public void herosExchang()
    {
        var (universalStone, heroStone, count) = (Form.Id("id"), Form.Id("item_id"), Form.Int("num", 1, int.MaxValue));
        if (Tables["heros_exchang"].Int($"{universalStone}.{heroStone}.exchang") != 1
            || Player.Heroes.All(hero => hero.SoulStone != heroStone))
            throw RefusalException.Impossible();
        Player.ChangeGoods(universalStone, -count);
        Player.ChangeGoods(heroStone, count);
    }

    public void militarySet() =>
        ChangeEquipment("hero_idu", hero => hero.Equip(Form.Int("position"), Form.Id("hero_equip_id")));

    public void militarySetAll() => ChangeEquipment("hero_idu", hero => hero.EquipBest());

    public void militaryDel() =>
        ChangeEquipment("hero_idu", hero => hero.Unequip(Form.Int("position", 1, Hero.MedalSlot)));

    public void militaryDelAll() => ChangeEquipment("hero_idu", hero => hero.UnequipAll());

    public void heroEquipUpLv() => ChangeEquipment("hero_idu", hero => hero.Strengthen(
        hero.EquippedPieces.FirstOrDefault(worn => Form.Id("position") == $"pos_{worn.Slot}").Slot,
        RequestedCounts("hero_equip_ids"), RequestedCounts("item_ids")));

    /// <summary>
    /// Makes medals from their ingredients. Only the price in gold is reported, because clients update the medals and
    /// ingredients themselves.
    /// </summary>
    public void militaryCombine()
    {
        var (id, count) = (Form.Id("item_id"), Form.Int("num_item", 1, short.MaxValue));
        var recipe = Tables["hero_mr"][id] ?? throw RefusalException.Impossible();
        foreach (var (ingredient, amount) in recipe["need_item"].Amounts())
            Player.ChangeGoodsSilently(ingredient, -amount * count);
        Player.ChangeGoods("G", -recipe.Long("need_gold") * count);
        Player.ChangeGoodsSilently(id, count);
        Player.CountDeed(Deed.HeroMedal, count, id);
    }

    private List<(string Id, long Amount)> RequestedCounts(string field) =>
        ActionForm.ParseCounts(Form.Tree(field)).ConvertAll(count => (ActionForm.CheckId(count.Id), count.Amount));

    /// <param name="field">The form field that contains the hero's id.</param>
    private Hero ChangeHero(string field, Action<Hero> change)
    {
        var hero = Player.GetHero(Form.Id(field));
        change(hero);
        ReportHero(hero);
        return hero;
    }

    private void ChangeEquipment(string field, Action<Hero> change)
    {
        var worn = ChangeHero(field, change).EquippedPieces;
        Reply["military"] = new JsonObject(
            worn.Select(slot => KeyValuePair.Create($"{slot.Slot}", (JsonNode?)slot.Piece.DeepClone())));
        Reply["hero_equip_new"] = Player.HeroEquipmentInBag.DeepClone();
    }

    /// <summary>
    /// Adds the hero's new values to the reply, and those of heroes in the magic door whose level has changed as a
    /// result.
    /// </summary>
    private void ReportHero(Hero hero)
    {
        foreach (var changed in Player.RecalculateHeroes(hero))
            foreach (var field in (ReadOnlySpan<string>)["exp", "skills", "sword", "fsword"])
                Reply.Set($"hero_sync.{changed.Id}.{field}", changed.Record[field]?.DeepClone());
        (Reply["hero_idu"], Reply["lv"], Reply["exp"], Reply["sword"]) =
            (hero.Id, hero.Level, hero.Record.Long("exp"), hero.Power);
        heroSlotView();
    }
}
