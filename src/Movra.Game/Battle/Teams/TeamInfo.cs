namespace Movra.Game;

/// <summary>The team of one side on a screen for choosing teams. Changes apply directly to the caller's list.</summary>
/// <param name="totalSword">The power of the side as the server reports it; 0 to add up the power of the heroes
/// instead.</param>
public sealed class TeamInfo(List<HeroInfo>? heroList, int totalSword)
{
    public List<HeroInfo> team { get; } = heroList ?? [];

    public int totalSword { get; } = totalSword;

    /// <summary>Whether the team contains a hero.</summary>
    public bool IsConcat(string heroID) => Find(heroID) is not null;

    /// <summary>Whether the team contains a hero.</summary>
    public bool IsConcat(JsonTree hero) => GetHeroInfo(hero) is not null;

    public HeroInfo? GetHeroInfo(JsonTree hero) => Find(hero.GetString("id"));

    public HeroInfo? GetHeroInfo(int heroPos) => team.Find(member => member.heroPos == heroPos);

    public void SetHero(JsonTree hero, int heroPos)
    {
        if (GetHeroInfo(hero) is { } member)
            member.heroPos = heroPos;
        else
            team.Add(new HeroInfo { hero = hero, heroPos = heroPos });
    }

    public void RemoveHero(JsonTree hero) => team.Remove(GetHeroInfo(hero)!);

    /// <summary>Swaps two positions, of which one may be empty.</summary>
    public void ChangeHeroPos(int heroPosA, int heroPosB)
    {
        var (a, b) = (GetHeroInfo(heroPosA), GetHeroInfo(heroPosB));
        a?.heroPos = heroPosB;
        b?.heroPos = heroPosA;
    }

    private HeroInfo? Find(string heroID) => team.Find(member => member.hero.GetString("id") == heroID);
}
