/*
 * Tests GuideController, which keeps a state under dotted keys such as MORE.bagView.STONE1 and
 * derives that of a parent from its descendants. The constructor builds a fresh player for each
 * test with the controllers it needs and makes it the main actor. The last test adds
 * ZubKingdomActivityController, which sets points in the same GuideController from activity data.
 */
namespace Movra.Game.Tests.Ui;

/// <summary>Tests the red points: badges on buttons that have something new behind them.</summary>
public sealed class RedPointTests : ScreenTest
{
    private readonly GuideController m_redPoints;

    public RedPointTests()
    {
        var player = new SceneObject("player");
        player.AddComponent<EventController>();
        player.AddComponent<PropController>().m_jsonTree = JsonTree.Parse("""{"lord":{"uidk":"7_1"}}""")!;
        GlobalManager.main_actor = player;
        // Added last, when the player's events and properties and GlobalManager.main_actor are
        // already in place.
        m_redPoints = player.AddComponent<GuideController>();
    }

    [Fact]
    public void A_red_point_also_marks_its_ancestors_and_reports_each_change()
    {
        var notifiedKeys = new List<string>();
        foreach (var redPointKey in new[] { "MORE", "MORE.bagView", "MORE.friend" })
            m_redPoints.SetEventListener(redPointKey, m_redPoints, _ => notifiedKeys.Add(redPointKey));
        m_redPoints.SetHandleState("MORE.bagView.STONE1", true);
        // Repeats the state that is already set, so it must not notify anyone.
        m_redPoints.SetHandleState("MORE.bagView.STONE1", true);
        m_redPoints.SetHandleState("MORE.bagView.STONE2", true);
        // STONE2 still holds the parents on, but their listeners are told about this change too.
        m_redPoints.SetHandleState("MORE.bagView.STONE1", false);
        Assert.Equal((true, true, false),
            (m_redPoints.IsNeedHandle("MORE"), m_redPoints.IsNeedHandle("MORE.bagView"),
                m_redPoints.IsNeedHandle("MORE.friend")));
        m_redPoints.SetHandleState("MORE.bagView.STONE2", false);
        Assert.False(m_redPoints.IsNeedHandle("MORE"));
        // Five calls were made and one changed nothing, which leaves four reports for each
        // ancestor.
        Assert.Equal((4, 4), (notifiedKeys.Count(redPointKey => redPointKey == "MORE"),
            notifiedKeys.Count(redPointKey => redPointKey == "MORE.bagView")));
    }

    [Fact]
    public void Switching_off_a_red_point_hides_its_descendants_but_not_its_siblings()
    {
        m_redPoints.SetHandleState("hero.7.up_lv", true);
        m_redPoints.SetHeroRedPointOpenState("7", false);
        Assert.False(
            m_redPoints.IsNeedHandle("hero.7.up_lv") || m_redPoints.IsNeedHandle("hero.7")
            || m_redPoints.IsNeedHandle("hero"));
        // Key 70 begins with the switched-off 7, so this shows that whole key parts are compared,
        // not leading characters.
        m_redPoints.SetHandleState("hero.70.up_lv", true);
        Assert.True(m_redPoints.IsNeedHandle("hero"));

        m_redPoints.SetHandleState("lord.gem.inlay.1", true);
        // The second argument names a branch to leave out. With inlay.1 alone the lord has nothing
        // else to show, until synthetic, outside that branch, is set.
        Assert.False(m_redPoints.IsNeedHandle("lord", "lord.gem.inlay"));
        m_redPoints.SetHandleState("lord.gem.synthetic", true);
        Assert.True(m_redPoints.IsNeedHandle("lord", "lord.gem.inlay"));
    }

    [Fact]
    public void A_kingdom_activity_has_a_red_point_until_opened_and_again_when_it_returns()
    {
        var (player, now) = (GlobalManager.main_actor!, TimeMgr.instance.GetTimeStamp());
        var (first, second) = (CreateActivity("1"), CreateActivity("2"));
        // The activities are stored before their controller is added, and the short run after that
        // lets it set the first points.
        player.GetPropController().SetSubJsonTree("kingdomActivity.period", JsonTree.Create("1", first, "2", second));
        var activityController = player.AddComponent<ZubKingdomActivityController>();
        Host.Run(0.1f);
        Assert.Equal((true, true), ReadRedPoints());
        activityController.MarkSeen(first);
        Assert.Equal((false, true), ReadRedPoints());
        // A new begin time makes activity 1 a new round, for which the old seen mark no longer
        // counts. Marking the other activity makes the controller work out both points again.
        first["begin_time"] = now - 1;
        activityController.MarkSeen(second);
        Assert.Equal((true, false), ReadRedPoints());
        // An end time equal to now already counts as over, so the point goes out although this
        // round was never marked as seen.
        first["end_time"] = now;
        activityController.MarkSeen(second);
        Assert.Equal((false, false), ReadRedPoints());

        JsonTree CreateActivity(string id) =>
            JsonTree.Create("activity_id", id, "open_status", 1, "begin_time", now - 60, "end_time", now + 60);

        (bool, bool) ReadRedPoints() =>
            (m_redPoints.IsNeedHandle("kingdomActivity.1"), m_redPoints.IsNeedHandle("kingdomActivity.2"));
    }
}
