namespace Movra.Server.Tests;

public class HeroTests
{
    private static readonly string[] s_refusedRequests =
    [
        "summonHero hero_id=H21", "summonHero hero_id=H12", "summonHero hero_id=H99",
        "UpLv heroId=H21&lv=99", "UpLv heroId=H21&lv=2", "UpLv heroId=H9&lv=2",
        """lvUp hero_idu=H21&item={"HEXP2":1}""", """lvUp hero_idu=H21&item={"RUNE":1}""",
        "lvUpStar hero_idu=H1", "breachHero hero_id=H21&type=1", "resetHeroLv heroId=H9",
        "herosExchang id=HEROS1&num=1&item_id=H21S", "herosExchang id=HEROS1&num=1&item_id=H9S",
        "herosExchang id=HEROS1&num=-1&item_id=H1S", "herosExchang id=HEROS1&num=31&item_id=H1S",
        "militarySet hero_idu=H21&position=1&hero_equip_id=staff",
        "militarySet hero_idu=H2&position=2&hero_equip_id=staff",
        """heroEquipUpLv hero_idu=H21&position=pos_5&item_ids={"EQEXP1":1}""",
        """heroEquipUpLv hero_idu=H21&position=pos_1&item_ids={"EQEXP1":-1}""",
        """heroEquipUpLv hero_idu=H21&position=pos_1&hero_equip_ids={"1":1}""",
        "militaryCombine item_id=MEDAL2&num_item=3", "militaryCombine item_id=MEDAL1&num_item=1",
        "unlockHeroSlot item_id=G", "setHeroSlot hero_id=H21&slot_id=1", "setHeroSlot hero_id=H7&slot_id=2",
        "unHeroSlot slot_id=1", "cleanHeroSlotTime slot_id=1",
        """setHeroMarchProfile id=1&heroList=["H9"]""", "setMarchProfileName id=99&name=Van",
    ];

    [Fact]
    public async Task Invalid_requests_are_refused_and_change_nothing()
    {
        await using var game = await TestGame.Start(
            """{"hero_slot_view":{"hero_slot_num":1},"bagView":{"hero_equip_new":{"staff":{"id":"HEQ2_1","num":1,"exp":0}}}}""", "mid");
        var before = (await game.GetPlayerData()).ToJsonString();

        foreach (var request in s_refusedRequests.Select(request => "HeroAction." + request)
            .Append("FettersAction.open fettersID=F2&level=1"))
        {
            var parts = request.Split(' ');
            Assert.Equal((request, true),
                (request, await game.CallForCode(parts[0], TestGame.Fields(parts[1])) is ['m', 's', 'g', '_', ..]));
        }
        Assert.Equal(before, (await game.GetPlayerData()).ToJsonString());
    }

    [Fact]
    public async Task A_hero_won_a_second_time_becomes_soul_stones()
    {
        await using var game = await TestGame.Start("""{"compensate_reward":{"H3":2}}""");

        var reply = await game.CallOk("FeedAction.getCompensateReward");

        Assert.Contains(reply["syncItem"]!.AsArray(), item => $"{item!["newHeroInfo"]?["id"]}" == "H3");
        Assert.Equal(
            (1, 20), (await game.GetNumber("heroView.had.H3.lv"), await game.GetNumber("bagView.item_list.H3S")));
    }

    [Fact]
    public async Task Identical_equipment_in_the_bag_can_be_used_as_one_stack()
    {
        await using var game = await TestGame.Start("""
            {"bagView":{"hero_equip_new":{"a":{"id":"HEQ2_1","num":1,"exp":0},"b":{"id":"HEQ2_1","num":1,"exp":0},
              "c":{"id":"HEQ2_1","num":1,"exp":150}}}}
            """, "mid");
        var upgradeRequest = """hero_idu=H21&position=pos_1&hero_equip_ids={"a":""";

        await game.CallForCode("HeroAction.heroEquipUpLv", TestGame.Fields(upgradeRequest + "3}"));
        var reply = await game.CallOk("HeroAction.heroEquipUpLv", TestGame.Fields(upgradeRequest + "2}"));

        Assert.Equal("40 c", $"{reply["military"]!["1"]!["exp"]} {string.Join(' ', reply["hero_equip_new"]!.AsObject()
            .Where(piece => piece.Key is "a" or "b" or "c").Select(piece => piece.Key))}");
    }

    [Fact]
    public async Task A_hero_slot_raises_a_hero_above_the_level_that_his_stars_allow()
    {
        await using var game = await TestGame.Start("""{"hero_slot_view":{"hero_slot_num":1}}""", "mid");
        await game.CallOk("HeroAction.summonHero", ("hero_id", "H9"));

        await game.CallOk("HeroAction.setHeroSlot", ("hero_id", "H9"), ("slot_id", 1));

        Assert.Equal(25, await game.GetNumber("heroView.had.H9.lv"));
    }

    [Fact]
    public async Task March_presets_are_kept_until_they_are_cleared()
    {
        await using var game = await TestGame.Start();
        await game.CallOk("HeroAction.setHeroMarchProfile",
            TestGame.Fields("""id=2&heroList=["H21"]&soliderList={"S1":5}&lord=H21"""));
        await game.CallOk("HeroAction.setMarchProfileName", ("id", 2), ("name", "Van"));

        var saved = await game.CallOk("HeroAction.heroMarchList", ("x", 1), ("y", 1));
        var cleared = await game.CallOk("HeroAction.setHeroMarchProfile", ("id", 2), ("isClear", 1));

        Assert.Equal("H21 5 H21 Van",
            $"{saved["heroMarchProfile"]!["2"]![0]} {saved["soliderMarchProfile"]!["2"]!["S1"]} "
                + $"{saved["lordMarchProfile"]!["2"]} {saved["marchProfileName"]!["2"]}");
        Assert.Null(cleared["heroMarchProfile"]!["2"]);
        Assert.Null(cleared["marchProfileName"]!["2"]);
    }
}
