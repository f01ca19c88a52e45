using Movra.Game.Tests.Core;

namespace Movra.Game.Tests.Lovers;

public sealed class LoverControllerTests : GameTest
{
    private readonly LoverController _lovers;

    public LoverControllerTests()
    {
        Files.Add("config/lord_power.json",
            """{"SEARCH":{"power_restore":6,"time":100},"CALL":{"power_max":30,"time":100}}""");
        _lovers = CreatePlayer([]).CheckAddComponent<LoverController>();
    }

    [Theory]
    [InlineData(0, 250, 2, 2)]
    [InlineData(2, 9000, 6, 3)]
    [InlineData(4, 150, 5, 4)]
    [InlineData(20, 9000, 20, 20)]
    public void Searches_and_visits_refill_up_to_their_own_limits(int storedCount, int secondsAgo, int searches,
        int visits)
    {
        var refillStart = TimeMgr.instance.GetTimeStamp() - secondsAgo;
        _lovers.UpdateInfo(
            JsonTree.Create("FindNum", storedCount, "FindCDStartTime", refillStart, "CallNum", storedCount,
                "CallCDStartTime", refillStart));
        Assert.Equal((searches, visits), (_lovers.GetCurFind(), _lovers.GetCurCall()));
    }

    [Fact]
    public void Each_refilled_search_fires_a_change_event()
    {
        using var clock = new ManualClock();
        List<int> counts = [];
        _lovers.UpdateInfo(JsonTree.Create("FindNum", 4, "FindCDStartTime", TimeMgr.instance.GetTimeStamp()));
        Host.Run(1);
        _lovers.Object.GetPropController().SetPropertyChangeEventListener(
            "ladyInfo.FindNum", _lovers, _ => counts.Add(_lovers.GetCurFind()));
        for (var time = 0; time < 500; time += 10)
        {
            clock.Advance(10);
            Host.Run(0.3f);
        }
        Assert.Equal([5, 6], counts);
    }

    [Fact]
    public void Reply_replaces_all_companions_but_updates_only_the_children_it_contains()
    {
        _lovers.UpdateInfo(
            JsonTree.Parse("""{"PYList":{"A":{"D2":5},"B":{}},"OffspringList":{"x":{"Level":1},"y":{"Level":3}}}""")!);
        _lovers.UpdateInfo(JsonTree.Parse("""{"PYList":{"A":{"D2":8}},"OffspringList":{"x":{"Level":3}}}""")!);
        Assert.Equal((3, null), (_lovers.Lover("A").GetInt("D2_offset"), _lovers.GetGirlInfo("B")));
        Assert.Equal((2, 2), (_lovers.Child("x").GetInt("uplv"), _lovers.CheckChildLv(3)));
    }
}
