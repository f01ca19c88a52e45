namespace Movra.Game.Tests.Heroes;

/// <summary>
/// Compares the power that client and server calculate for heroes of different classes, levels, stars, qualities and
/// equipment.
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
