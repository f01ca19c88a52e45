/*
 * Tests calculations about marches from plain values, without starting a game: how many soldiers
 * of each kind are chosen, by demand or by preset, and where an army stands at a given time.
 */
namespace Movra.Game.Tests.World;

public sealed class ArmyChoiceTests
{
    /// <summary>
    /// The first number of each pair is the available amount, the second what one soldier
    /// contributes. A demand of 100 takes 100 / 10 = 10 soldiers; 5001 is rounded up to 501, so 500
    /// come from the first kind and 1 from the second.
    /// </summary>
    [Theory]
    [InlineData(1000, null, 500, 500)]
    [InlineData(1000, 100, 10, 0)]
    [InlineData(1000, 5001, 500, 1)]
    [InlineData(0, 100, 0, 0)]
    public void Quick_selection_fills_the_march_but_takes_no_more_than_needed(int maxSoldiers, int? requiredAmount,
        int firstAmount, int secondAmount) =>
            Assert.Equal([firstAmount, secondAmount],
                ArmyChoice.ChooseAutomatically([(500, 10), (800, 10)], maxSoldiers, requiredAmount));

    /// <summary>
    /// Only 300 of S1 exist, so a preset of 500 is short. With room for 350 the march is full at
    /// 300 + 50, and no shortage is reported. An unknown kind counts as short only if its amount is
    /// above 0.
    /// </summary>
    [Theory]
    [InlineData("""{"S1":500,"S2":100}""", 1000, 300, 100, true)]
    [InlineData("""{"S1":500,"S2":100}""", 350, 300, 50, false)]
    [InlineData("""{"S1":200,"S9":5}""", 1000, 200, 0, true)]
    [InlineData("""{"S1":200,"S9":0}""", 1000, 200, 0, false)]
    public void A_preset_takes_the_soldiers_that_are_available(string preset, int maxSoldiers, int firstAmount,
        int secondAmount, bool isShortageExpected)
    {
        Assert.Equal([firstAmount, secondAmount],
            ArmyChoice.ChoosePreset([("S1", 300), ("S2", 400)], JsonTree.Parse(preset)!, maxSoldiers,
                out var isShortageReported));
        Assert.Equal(isShortageExpected, isShortageReported);
    }

    /// <summary>
    /// Once the time is past eTime, or the leg lies beyond the route, the army stands at the end
    /// position 20, 20.
    /// </summary>
    [Theory]
    [InlineData(1, 50, 15, 0)]
    [InlineData(2, 25, 20, 5)]
    [InlineData(1, 500, 20, 20)]
    [InlineData(4, 25, 20, 20)]
    public void An_army_moves_along_its_route(int leg, int now, int x, int y)
    {
        GlobalManager.IS_NEW_MAP = true;
        var march = JsonTree.Parse($$"""
            {"marchTo":{{leg}},"sTime":0,"eTime":100,"endPosX":20,"endPosY":20,"posPath":[{"x":0,"y":0},{"x":20,"y":0},{"x":20,"y":20}]}
            """)!;
        Assert.Equal((x, y), new QueuedMarch(march).PositionAt(now));
    }
}
