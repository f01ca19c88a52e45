using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Login;

public sealed class KingdomTests : GameTest
{
    private const int Now = 1_700_000_000;

    private readonly ManualClock _clock = new();
    private readonly ServerListController _serverList;

    public KingdomTests()
    {
        var actor = new SceneObject("Player");
        actor.AddComponent<EventController>();
        actor.AddComponent<PropController>().m_jsonTree = JsonTree.Parse($$$"""
            {"serverInfo": {
              "server": [
                {"kid": 1, "map_id": 4, "ancient_kid": 900, "ancient_area": 2, "crossWarSTime": {{{Now}}}, "crossWarETime": {{{Now}}}},
                {"kid": 2, "earth_hide": 1, "combine_k": 7, "ancient_kid": 900, "ancient_area": 3},
                {"kid": 0, "map_id": 9}
              ],
              "ancient_list": [{"kid": 900, "start_time": {{{Now}}}, "end_time": {{{Now + 100}}}}]
            }}
            """)!;
        _serverList = actor.AddComponent<ServerListController>();
    }

    public override void Dispose()
    {
        base.Dispose();
        _clock.Dispose();
    }

    [Theory]
    [InlineData(900, 0, 1)]
    [InlineData(1, -1, 3)]
    [InlineData(1, 0, 0)]
    [InlineData(1, 1, 2)]
    [InlineData(1, 100, 0)]
    [InlineData(5, 1, 0)]
    public void Kingdom_fights_in_the_ancient_realm_while_the_realm_is_open(int kingdom, int secondsAfterStart,
        int expectedState)
    {
        _clock.Advance(secondsAfterStart);
        Assert.Equal(expectedState, _serverList.IsAncientWarServer(kingdom));
        Assert.Equal(kingdom == 1 && secondsAfterStart == 0, _serverList.CheckIsCrossWarTime(kingdom));
    }

    [Fact]
    public void Merged_kingdom_counts_as_the_kingdom_that_it_joined()
    {
        Assert.Equal("""{"900":{"1":2,"7":3}}""", _serverList.GetAncientWarList().ToString());
        Assert.Equal((false, true), (_serverList.BeMerged(1), _serverList.BeMerged(2)));
        Assert.Equal((4, 1, 1),
            (_serverList.GetKingdomMapId(1), _serverList.GetKingdomMapId(0), _serverList.GetKingdomMapId(8)));
    }
}
