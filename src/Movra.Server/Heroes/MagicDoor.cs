using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A player's magic door. It raises the heroes in its slots to the lowest level among the player's strongest heroes,
/// even if they have too few stars for that level.
/// </summary>
internal sealed class MagicDoor(Player player)
{
    public JsonObject View => player.Data.GetOrAdd("hero_slot_view");

    private JsonObject Slots => View.GetOrAdd("hero_slot_list");

    private JsonObject Rules => player.Tables["kelda_rule"];

    /// <summary>Updates the list of the strongest heroes and the levels of the heroes in the slots.</summary>
    /// <returns>The heroes whose level has changed.</returns>
    public List<Hero> Update()
    {
        var strongest = player.Heroes.Where(hero => !hero.IsInMagicDoor).OrderByDescending(hero => hero.Level)
            .Take(Rules.Int("hero_strong_num")).ToList();
        View["hero_strong_list"] = strongest.Select(hero => (hero.Id, 1L)).ToTree();
        var changed = new List<Hero>();
        foreach (var (_, slot) in Slots)
        {
            if (player.FindHero(slot.Text("id")) is not { } hero)
                continue;
            var level = Math.Max(slot.Int("old_lv"), Math.Min(hero.MaxPossibleLevel, strongest[^1].Level));
            if (level != hero.Level)
                changed.Add(hero);
            (slot!["lv"], hero.Record["lv"]) = (level, level);
        }
        return changed;
    }

    /// <param name="currency">The currency to pay with: "D" or "RUNE".</param>
    public void UnlockSlot(string currency)
    {
        var next = View.Int("hero_slot_num") + 1;
        player.ChangeGoods(currency,
            -(player.Tables["vacancy"].Long($"{next}.item.{currency}") is > 0 and var price
                ? price
                : throw RefusalException.Impossible()));
        View["hero_slot_num"] = next;
    }

    public void Enter(int slot, Hero hero)
    {
        if (slot < 1 || slot > View.Int("hero_slot_num") || Slots.Text($"{slot}.id") != "" || SecondsLeft(slot) > 0
            || hero.IsInMagicDoor || View.At("hero_strong_list." + hero.Id) != null)
            throw RefusalException.Impossible();
        hero.Record["old_lv"] = hero.Level;
        Slots[$"{slot}"] = new JsonObject { ["id"] = hero.Id, ["lv"] = hero.Level, ["old_lv"] = hero.Level };
    }

    /// <returns>The hero who has left, and the time from which the slot can take another one.</returns>
    public (Hero Hero, long Ready) Leave(int slot)
    {
        var hero = player.GetHero(Slots.Text($"{slot}.id"));
        var ready = player.Now + Rules.Long("hero_slot_cd");
        hero.Record["lv"] = hero.Record.Int("old_lv");
        hero.Record.Remove("old_lv");
        Slots[$"{slot}"] = new JsonObject { ["time"] = ready };
        return (hero, ready);
    }

    /// <summary>Ends a slot's cooldown for diamonds.</summary>
    public void EndCooldown(int slot)
    {
        player.ChangeGoods("D",
            -new Bill(player, player.Tables)
                .PriceInDiamonds("T", SecondsLeft(slot) is > 0 and var seconds
                    ? seconds : throw RefusalException.Impossible()));
        Slots.Drop($"{slot}.time");
    }

    private long SecondsLeft(int slot) => Slots.Long($"{slot}.time") - player.Now;
}
