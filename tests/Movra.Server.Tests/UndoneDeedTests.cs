namespace Movra.Server.Tests;

/// <summary>What is done and undone earns nothing, however often.</summary>
public sealed class UndoneDeedTests
{
    private const string Lord = """
        {"ladyInfo": {"OffspringList": {"1-1": {"Gender": 1}}}, "user_info": {"score": {"W": 9999999, "S": 9999999, "R": 9999999, "I": 9999999}}}
        """;

    [Theory]
    [InlineData("OffspringAction.WholePropose OffspringId=1-1&itemType=D", "OffspringAction.ProposeCancel OffspringId=1-1")]
    [InlineData("BuildingAction.add index={slot}&build_id={type}&queue=0", "BuildingAction.agreeDelet build_idu={slot}")]
    [InlineData("BuildingAction.trainTraps id=T1&num=10&quick=0", "BuildingAction.cancelTrainTraps ")]
    public async Task Scores_stay_where_the_first_time_left_them(string deed, string undoing)
    {
        await using var game = await TestGame.Start(Lord, "late");
        // A farm's slot, emptied first.
        var (slot, type) = game.InTurn(turn => turn.PlayerOf(1)).Buildings
            .Where(building => building.Value.Text("build_id") == "B4").Select(building => (building.Key, "B4")).First();
        await game.Client.Call("BuildingAction.agreeDelet", ("build_idu", slot));
        await Both();
        var first = Scores();
        for (var i = 0; i < 5; i++)
            await Both();
        Assert.Equal(first, Scores());

        async Task Both()
        {
            foreach (var request in new[] { deed, undoing })
            {
                var parts = request.Replace("{slot}", slot).Replace("{type}", type).Split(' ');
                await game.Ok(parts[0], TestGame.Fields(parts[1]));
            }
        }

        // By everything that any goal or event counts, in every scope.
        Dictionary<string, long> Scores() => game.InTurn(turn =>
        {
            var (player, scores) = (turn.PlayerOf(1), new Dictionary<string, long>());
            foreach (var (scope, tallies) in player.Own.Need("tally"))
                foreach (var (name, amount) in tallies.Amounts().Where(tally => tally.Id != "until" && !tally.Id.StartsWith(Deed.Spend)))
                    scores[$"{scope}.{name}"] = amount;
            scores["diamonds spent"] = player.Tally(Deed.Spend, "D");
            return scores;
        });
    }
}
