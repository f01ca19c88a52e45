namespace Movra.Game.Tests.Heroes;

/// <summary>
/// Compares the power of an advanced player's heroes, who differ in class, level, star, quality and equipment.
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
