namespace Movra.Game.Tests.Heroes;

/// <summary>
/// Uses a player of the stage "late", who has equipped heroes of every class with various levels, stars and qualities.
/// </summary>
public sealed class HeroPowerTests() : ServerTest(stage: "late")
{
    [Fact]
    public void Client_and_server_calculate_the_same_power()
    {
        var heroes = EnterGame().GetHeroController().GetOwnHeros(_ => true);

        Assert.Equal(16, heroes.Count);
        Assert.Equal(heroes.ConvertAll(HeroController.GetHeroSword), heroes.ConvertAll(HeroController.GetCombatPower));
    }
}
