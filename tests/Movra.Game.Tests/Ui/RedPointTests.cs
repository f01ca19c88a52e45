namespace Movra.Game.Tests.Ui;

public sealed class RedPointTests : ScreenTest
{
    private readonly GuideController m_guide;

    public RedPointTests()
    {
        var player = new SceneObject("player");
        player.AddComponent<EventController>();
        player.AddComponent<PropController>().m_jsonTree = JsonTree.Parse("""{"lord":{"uidk":"7_1"}}""")!;
        GlobalManager.main_actor = player;
        m_guide = player.AddComponent<GuideController>();
    }

    [Fact]
    public void A_red_point_marks_all_parent_nodes_and_notifies_listeners_once()
    {
        var notified = new List<string>();
        foreach (var node in new[] { "MORE", "MORE.bagView", "MORE.friend" })
            m_guide.SetEventListener(node, m_guide, _ => notified.Add(node));
        m_guide.SetHandleState("MORE.bagView.STONE1", true);
        m_guide.SetHandleState("MORE.bagView.STONE1", true);
        m_guide.SetHandleState("MORE.bagView.STONE2", true);
        m_guide.SetHandleState("MORE.bagView.STONE1", false);
        Assert.Equal((true, true, false),
            (m_guide.IsNeedHandle("MORE"), m_guide.IsNeedHandle("MORE.bagView"), m_guide.IsNeedHandle("MORE.friend")));
        m_guide.SetHandleState("MORE.bagView.STONE2", false);
        Assert.False(m_guide.IsNeedHandle("MORE"));
        Assert.Equal((4, 4), (notified.Count(n => n == "MORE"), notified.Count(n => n == "MORE.bagView")));
    }

    [Fact]
    public void Switching_off_a_node_hides_its_children_but_not_its_siblings()
    {
        m_guide.SetHandleState("hero.7.up_lv", true);
        m_guide.SetHeroRedPointOpenState("7", false);
        Assert.False(
            m_guide.IsNeedHandle("hero.7.up_lv") || m_guide.IsNeedHandle("hero.7") || m_guide.IsNeedHandle("hero"));
        m_guide.SetHandleState("hero.70.up_lv", true);
        Assert.True(m_guide.IsNeedHandle("hero"));

        m_guide.SetHandleState("lord.gem.inlay.1", true);
        Assert.False(m_guide.IsNeedHandle("lord", "lord.gem.inlay"));
        m_guide.SetHandleState("lord.gem.synthetic", true);
        Assert.True(m_guide.IsNeedHandle("lord", "lord.gem.inlay"));
    }

    [Fact]
    public void A_kingdom_activity_has_a_red_point_until_opened_and_again_when_it_returns()
    {
        var (player, now) = (GlobalManager.main_actor!, TimeMgr.instance.GetTimeStamp());
        var (first, second) = (Activity("1"), Activity("2"));
        player.GetPropController().SetSubJsonTree("kingdomActivity.period", JsonTree.Create("1", first, "2", second));
        var kingdom = player.AddComponent<ZubKingdomActivityController>();
        Host.Run(0.1f);
        Assert.Equal((true, true), ReadRedPoints());
        kingdom.MarkSeen(first);
        Assert.Equal((false, true), ReadRedPoints());
        first["begin_time"] = now - 1;
        kingdom.MarkSeen(second);
        Assert.Equal((true, false), ReadRedPoints());
        first["end_time"] = now;
        kingdom.MarkSeen(second);
        Assert.Equal((false, false), ReadRedPoints());

        JsonTree Activity(string id) =>
            JsonTree.Create("activity_id", id, "open_status", 1, "begin_time", now - 60, "end_time", now + 60);

        (bool, bool) ReadRedPoints() =>
            (m_guide.IsNeedHandle("kingdomActivity.1"), m_guide.IsNeedHandle("kingdomActivity.2"));
    }
}
