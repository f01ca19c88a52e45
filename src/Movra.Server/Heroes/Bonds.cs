namespace Movra.Server;

/// <summary>
/// The bonds between heroes, which give the lord permanent buffs. A player can open a level of a bond once he has all
/// its heroes, each with the required quality and stars or with a higher quality.
/// </summary>
internal sealed class Bonds(Player player)
{
    public void Open(string id, int level)
    {
        var row = player.Tables["fetters_condition"].Tree($"{id}.{level}");
        var path = $"fettersView.fettersInfo.{id}.{level}";
        var requirement = (row.Int("hero_quality"), row.Int("hero_star"));
        if (row == null || player.Data.Int(path) == 1
            || row["hero"].Members().Any(member => player.FindHero($"{member.Value}") is not { } hero
                || (hero.Quality, hero.Star).CompareTo(requirement) < 0))
            throw RefusalException.Impossible();
        player.Data.Set(path, 1);
        player.Recalculate();
    }
}
