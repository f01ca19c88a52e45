namespace Movra.Server;

/// <summary>
/// The bonds between heroes. A player can open a bond's level once he has all its heroes with the required quality and
/// stars.
/// </summary>
internal sealed class Bonds(Player player)
{
    public void Open(string id, int level)
    {
        var row = player.Tables["fetters_condition"].Tree($"{id}.{level}");
        var path = $"fettersView.fettersInfo.{id}.{level}";
        var demand = (row.Int("hero_quality"), row.Int("hero_star"));
        if (row == null || player.Data.Int(path) == 1
            || row["hero"].Members().Any(member => player.FindHero($"{member.Value}") is not { } hero
                || (hero.Quality, hero.Star).CompareTo(demand) < 0))
            throw RefusalException.Impossible();
        player.Data.Set(path, 1);
        player.Recalculate();
    }
}
