/*
 * Checks that a deed followed by its reversal leaves the player's tallies as they were. Each case
 * sends a pair of requests several times and compares a snapshot of the tallies from before with
 * one from after. A second test undoes a deed on the next day, when that day's tally has nothing
 * to take back.
 */
namespace Movra.Server.Tests;

/// <summary>What is done and undone earns nothing, however often.</summary>
public sealed class UndoneDeedTests
{
    private const string Lord = """
        {"ladyInfo": {"OffspringList": {"1-1": {"Gender": 1}}}, "user_info": {"score": {"W": 9999999, "S": 9999999, "R": 9999999, "I": 9999999}}}
        """;

    [Theory]
    [InlineData("OffspringAction.WholePropose OffspringId=1-1&itemType=D",
        "OffspringAction.ProposeCancel OffspringId=1-1")]
    [InlineData("BuildingAction.add index={slot}&build_id=B5&queue=0", "BuildingAction.agreeDelet build_idu={slot}")]
    [InlineData("GemAction.gemSet equip_idu=E1&position=1&gem=GEM1_3&type=1",
        "GemAction.gemSet equip_idu=E1&position=1&gem=GEM1_3&type=2")]
    [InlineData("BuildingAction.trainTraps id=T1&num=10&quick=0", "BuildingAction.cancelTrainTraps ")]
    public async Task Scores_stay_where_they_were(string deed, string undoing)
    {
        // The lookup is filled here, so it still knows the old slots after the buildings are
        // removed.
        await using var game = await TestGame.Start(Lord, "late");
        // The slot of a farm that has gone gets one of another kind.
        var slots = game.InTurn(turn => turn.PlayerOf(1)).Buildings.ToLookup(
            building => building.Value.Text("build_id"), building => building.Key);
        var slot = slots["B4"].First();
        foreach (var emptied in (string[])[slot, slots["B5"].First()])
            await game.Ok("BuildingAction.agreeDelet", ("build_idu", emptied));
        // Taken after the removals above, so that they don't count as a difference.
        var before = Scores();
        // Five rounds let even a small gain add up, and show that the deed is possible again after
        // each reversal.
        for (var i = 0; i < 5; i++)
            await Both();
        Assert.Equal(before, Scores());

        async Task Both()
        {
            foreach (var request in new[] { deed, undoing })
            {
                // A request is an action, a space and its fields. An action without fields still
                // needs the space, because parts[1] wouldn't exist otherwise.
                var parts = request.Replace("{slot}", slot).Split(' ');
                await game.Ok(parts[0], TestGame.Fields(parts[1]));
            }
        }

        // By everything that any goal or event counts, in every scope.
        Dictionary<string, long> Scores() => game.InTurn(turn =>
        {
            // Leaves out zero amounts, so a tally that went up and back to 0 equals one that never
            // existed. Spending is left out too, except for the diamonds added below.
            var (player, scores) = (turn.PlayerOf(1), new Dictionary<string, long>());
            foreach (var (scope, tallies) in player.Own.Need("tally"))
                foreach (var (name, amount) in tallies.Amounts()
                    .Where(tally => tally is { Id: not "until", Amount: not 0 } && !tally.Id.StartsWith(Deed.Spend)))
                    scores[$"{scope}.{name}"] = amount;
            scores["diamonds spent"] = player.Tally(Deed.Spend, "D");
            return scores;
        });
    }

    [Fact]
    public async Task What_was_done_on_another_day_brings_no_tally_below_nothing()
    {
        await using var game = await TestGame.Start(stage: "late");
        await game.Ok("GemAction.gemSet", TestGame.Fields("equip_idu=E1&position=1&gem=GEM1_3&type=1"));
        game.Wait(86400);
        await game.Ok("GemAction.gemSet", TestGame.Fields("equip_idu=E1&position=1&gem=GEM1_3&type=2"));
        // The gem was set yesterday, so today's tally starts at 0. Subtracting the removal from it
        // would give -1.
        Assert.Equal(0, game.InTurn(turn => turn.PlayerOf(1).Tally(Deed.Inlay, "", turn.PlayerOf(1).Today)));
    }
}
