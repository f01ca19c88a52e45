/*
 * Calls the client's city controller directly, without screens, and checks how its local data
 * agrees with the server's. Two tests falsify an end time on the client, send a request that comes
 * too early, and wait until the server's value is back. Replies are counted in m_replyCount, which
 * SendAndWait uses to wait for the callback of a request.
 */
namespace Movra.Game.Tests.City;

/// <summary>Tests research, alchemy, the march limit and the purchase of stamina.</summary>
public sealed class ResearchTests() : ServerTest("""
    {"user_info":{"score":{"D":100000}},"maincity":{"building_list":{"20":{"build_id":"B19","build_lv":9,"build_idu":"20"}}}}
    """)
{
    /// <summary>
    /// Starts at 0 for each test, because xUnit creates a new instance of the class for each one.
    /// </summary>
    private int m_replyCount;

    [Fact]
    public void A_technology_takes_effect_when_the_server_confirms_the_end_of_its_research()
    {
        var player = EnterGame();
        var (city, properties) = (player.GetZubCityController(), player.GetPropController());
        SendAndWait(() => city.StudyTech(1, "FARMING", "20", CountReply));
        // The level is stored as soon as research starts, but it isn't counted as reached until
        // the research has ended.
        Assert.Equal((1, 0), (city.techView!.GetInt("FARMING"), city.GetTechCountsByLv(1)));
        Assert.True(city.TechOnUpgrade("FARMING") && city.TechCanFree());

        SendAndWait(() => city.FreeStudyTech(1, "FARMING", "20", CountReply, false));
        // Waits for the new level. It may come a second late, because a late reply can set the client's clock back.
        WaitFor(() => city.GetTechCountsByLv(1) == 1);
        // No research is running now, so this buys the next level, 2, at once.
        SendAndWait(() => city.ImmediatelyStudyTech(1, "FARMING", "20", CountReply));
        WaitFor(() => city.GetTechCountsByLv(2) == 1);

        SendAndWait(() => city.StudyTech(1, "MASONRY", "20", CountReply));
        var endTime = properties.GetInt("maincity.building_list.20.end_time");
        // Moves the end 500 seconds forward on the client only, so the free finish is requested
        // before the server allows it.
        city.UpdateInstituteData(endTime - 500, "20");
        city.FreeStudyTech(1, "MASONRY", "20", CountReply, false);
        WaitFor(() => properties.GetInt("maincity.building_list.20.end_time") == endTime);
        // Here research is still running, so the purchase completes level 1 instead of adding a
        // second level.
        SendAndWait(() => city.ImmediatelyStudyTech(1, "MASONRY", "20", CountReply));
        Assert.Equal((1, false), (city.techView.GetInt("MASONRY"), city.TechOnUpgrade("MASONRY")));
    }

    [Fact]
    public void An_essence_collected_too_early_gets_the_servers_end_time()
    {
        var player = EnterGame();
        var (city, properties) = (player.GetZubCityController(), player.GetPropController());
        SendAndWait(() => city.AlchemyRun(1, () => m_replyCount++));
        var endTime = city.GetOnChangeAlchemyData()!.GetInt("end_time");
        // An end time of 1 lies far in the past, so the client believes that the essence is ready.
        city.UpdateAlchemyData(1, "ESSENCE1", 1);
        Assert.True(city.IsCanGetAlchemy());
        city.GetAlchemy(1, () => m_replyCount++);
        WaitFor(() => properties.GetInt("alchemy_data.1.end_time") == endTime);
        // Only the start of the conversion was counted, so the refused collection must not run its
        // callback.
        Assert.Equal(1, m_replyCount);
    }

    [Fact]
    public void Buffs_change_the_march_limit_by_whole_armies()
    {
        var player = EnterGame();
        var (city, properties) = (player.GetZubCityController(), player.GetPropController());
        var limit = city.GetMarchLimit();
        // Fractions are dropped: -0.5 takes no army away, and 1.1 adds just one.
        properties.SetFloat("update_buff.10_array_limit", -0.5f);
        Assert.Equal(limit, city.GetMarchLimit());
        properties.SetFloat("update_buff.10_array_limit", 1.1f);
        Assert.Equal(limit + 1, city.GetMarchLimit());
        Assert.True(city.CheckMarch());
    }

    [Fact]
    public void Buying_stamina_uses_no_item_from_the_bag()
    {
        var player = EnterGame();
        var (city, items) = (player.GetZubCityController(), player.GetZubItemController());
        // Starts with two items, so a purchase that used one would leave 1.
        items.SetItemData("PW2", 2);
        SendAndWait(() => city.AddLordStamina("PW2", 1, 1, true, CountReply));
        Assert.Equal(2, items.GetItemCount("PW2"));
    }

    private void CountReply(JsonTree reply) => m_replyCount++;

    private void SendAndWait(Action request)
    {
        // Must be read before the request, or a quick reply would be missed.
        var oldReplyCount = m_replyCount;
        request();
        WaitFor(() => m_replyCount > oldReplyCount);
    }
}
