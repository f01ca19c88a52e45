namespace Movra.Game.Tests.City;

/// <summary>Studies technologies and brews essences on a real server.</summary>
public sealed class ResearchTests() : ServerTest("""
    {"user_info":{"score":{"D":100000}},"maincity":{"building_list":{"20":{"build_id":"B19","build_lv":9,"build_idu":"20"}}}}
    """)
{
    private int m_replies;

    [Fact]
    public void A_technology_counts_when_its_study_is_over_and_the_server_says_when_that_is()
    {
        var player = EnterGame();
        var (city, store) = (player.GetZubCityController(), player.GetPropController());
        Wait(() => city.StudyTech(1, "FARMING", "20", Count));
        Assert.Equal((1, 0), (city.techView!.GetInt("FARMING"), city.GetTechCountsByLv(1)));
        Assert.True(city.TechOnUpgrade("FARMING") && city.TechCanFree());

        Wait(() => city.FreeStudyTech(1, "FARMING", "20", Count, false));
        // A late answer can set the clock back by a second.
        WaitFor(() => city.GetTechCountsByLv(1) == 1);
        Wait(() => city.ImmediatelyStudyTech(1, "FARMING", "20", Count));
        WaitFor(() => city.GetTechCountsByLv(2) == 1);

        Wait(() => city.StudyTech(1, "MASONRY", "20", Count));
        var end = store.GetInt("maincity.building_list.20.end_time");
        city.UpdateInstituteData(end - 500, "20");
        city.FreeStudyTech(1, "MASONRY", "20", Count, false);
        WaitFor(() => store.GetInt("maincity.building_list.20.end_time") == end);
        Wait(() => city.ImmediatelyStudyTech(1, "MASONRY", "20", Count));
        Assert.Equal((1, false), (city.techView.GetInt("MASONRY"), city.TechOnUpgrade("MASONRY")));
    }

    [Fact]
    public void An_essence_that_needs_more_time_gets_its_true_end()
    {
        var player = EnterGame();
        var (city, store) = (player.GetZubCityController(), player.GetPropController());
        Wait(() => city.AlchemyRun(1, () => m_replies++));
        var end = city.GetOnChangeAlchemyData()!.GetInt("end_time");
        city.UpdateAlchemyData(1, "ESSENCE1", 1);
        Assert.True(city.IsCanGetAlchemy());
        city.GetAlchemy(1, () => m_replies++);
        WaitFor(() => store.GetInt("alchemy_data.1.end_time") == end);
        Assert.Equal(1, m_replies);
    }

    [Fact]
    public void Buffs_send_out_whole_armies_only()
    {
        var player = EnterGame();
        var (city, store) = (player.GetZubCityController(), player.GetPropController());
        var limit = city.GetMarchLimit();
        store.SetFloat("update_buff.10_array_limit", -0.5f);
        Assert.Equal(limit, city.GetMarchLimit());
        store.SetFloat("update_buff.10_array_limit", 1.1f);
        Assert.Equal(limit + 1, city.GetMarchLimit());
        Assert.True(city.CheckMarch());
    }

    [Fact]
    public void Stamina_that_is_bought_takes_nothing_from_the_bag()
    {
        var player = EnterGame();
        var (city, items) = (player.GetZubCityController(), player.GetZubItemController());
        items.SetItemData("PW2", 2);
        Wait(() => city.AddLordStamina("PW2", 1, 1, true, Count));
        Assert.Equal(2, items.GetItemCount("PW2"));
    }

    private void Count(JsonTree reply) => m_replies++;

    private void Wait(Action request)
    {
        var before = m_replies;
        request();
        WaitFor(() => m_replies > before);
    }
}
