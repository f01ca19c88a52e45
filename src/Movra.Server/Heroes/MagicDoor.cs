using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// A player's magic door. Heroes in its lanes get the lowest level among his strongest heroes, whatever their stars.
/// </summary>
internal sealed class MagicDoor(Player player)
{
    public JsonObject View => player.Data.GetOrAdd("hero_slot_view");

    private JsonObject Lanes => View.GetOrAdd("hero_slot_list");

    private JsonObject Rules => player.Tables["kelda_rule"];

    /// <summary>Updates the list of the strongest heroes and the levels of the heroes in the lanes.</summary>
    /// <returns>The heroes whose level has changed.</returns>
    public List<Hero> Update()
    {
        var strongest = player.Heroes.Where(hero => !hero.IsInLane).OrderByDescending(hero => hero.Level)
            .Take(Rules.Int("hero_strong_num")).ToList();
        View["hero_strong_list"] = strongest.Select(hero => (hero.Id, 1L)).ToTree();
        var changed = new List<Hero>();
        foreach (var (_, lane) in Lanes)
        {
            if (player.FindHero(lane.Text("id")) is not { } hero)
                continue;
            var level = Math.Max(lane.Int("old_lv"), Math.Min(hero.TopLevel, strongest[^1].Level));
            if (level != hero.Level)
                changed.Add(hero);
            (lane!["lv"], hero.Record["lv"]) = (level, level);
        }
        return changed;
    }

    /// <param name="currency">The currency to pay with: "D" or "RUNE".</param>
    public void Unlock(string currency)
    {
        var next = View.Int("hero_slot_num") + 1;
        player.Change(currency,
            -(player.Tables["vacancy"].Long($"{next}.item.{currency}") is > 0 and var price
                ? price
                : throw RefusalException.Impossible()));
        View["hero_slot_num"] = next;
    }

    public void Enter(int lane, Hero hero)
    {
        if (lane < 1 || lane > View.Int("hero_slot_num") || Lanes.Text($"{lane}.id") != "" || SecondsLeft(lane) > 0
            || hero.IsInLane || View.At("hero_strong_list." + hero.Id) != null)
            throw RefusalException.Impossible();
        hero.Record["old_lv"] = hero.Level;
        Lanes[$"{lane}"] = new JsonObject { ["id"] = hero.Id, ["lv"] = hero.Level, ["old_lv"] = hero.Level };
    }

    /// <returns>The hero who has left, and when the lane can take another.</returns>
    public (Hero Hero, long Ready) Leave(int lane)
    {
        var hero = player.HeroOf(Lanes.Text($"{lane}.id"));
        var ready = player.Now + Rules.Long("hero_slot_cd");
        hero.Record["lv"] = hero.Record.Int("old_lv");
        hero.Record.Remove("old_lv");
        Lanes[$"{lane}"] = new JsonObject { ["time"] = ready };
        return (hero, ready);
    }

    /// <summary>Ends a lane's cooldown for diamonds.</summary>
    public void EndCooldown(int lane)
    {
        player.Change("D",
            -new Bill(player, player.Tables)
                .Diamonds("T", SecondsLeft(lane) is > 0 and var left ? left : throw RefusalException.Impossible()));
        Lanes.Drop($"{lane}.time");
    }

    private long SecondsLeft(int lane) => Lanes.Long($"{lane}.time") - player.Now;
}
