namespace Movra.Game.Tests.Heroes;

/// <summary>The stages hold heroes of every class at many levels, stars and qualities, with equipment.</summary>
public sealed class HeroPowerTests() : ServerTest(stage: "late")
{
    [Fact]
    public void The_server_comes_to_the_power_that_the_client_works_out()
    {
        var heroes = EnterGame().GetHeroController().GetOwnHeros(_ => true);

        Assert.Equal(16, heroes.Count);
        Assert.Equal(heroes.ConvertAll(HeroController.GetHeroSword), heroes.ConvertAll(HeroController.GetCombatPower));
    }
}
