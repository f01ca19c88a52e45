/*
 * Checks how buffs are stored, summed, applied to values and counted. Most tests hand server
 * messages straight to the player's dispatcher, then ask the buff controller for the result, so no
 * server is involved. Permanent parts and temporary parts with an end time are kept separately and
 * are added when a value is read. Expected values therefore depend on the current time, which is
 * why end times are written relative to Now.
 */
namespace Movra.Game.Tests.Items;

public sealed class BuffTests : ItemTest
{
    private ZubBuffController Buffs => Player.GetZubBuffController();

    [Fact]
    public void A_buff_is_the_sum_of_its_permanent_part_and_active_temporary_parts()
    {
        // The permanent 0.5 and the temporary 0.125 give 0.625. The part of 2 ends at Now and no
        // longer counts, and the similar key 10_u_spd_march must not be mixed in. These fractions
        // are exact in binary, so the floats can be compared without a tolerance.
        ReceiveMessage(ZubMsgNo.ACK_EFFECT, JsonTree.Create(
            "update_buff", """{"10_spd_march":0.5,"10_u_spd_march":0.25}""",
            "time_buff", $$"""
                {"10_spd_march":[{"add":0.125,"endTime":{{Now + 60}}},{"add":2,"endTime":{{Now}}}],
                 "10_W_yield":[{"add":0.125,"endTime":{{Now + 60}}}]}
                """));

        Assert.Equal(0.625f, Buffs.GetTotalBuffValue("10_spd_march"));
        Assert.Equal(0, Buffs.GetTimeBuffValue("10_wt"));
        // The yield buff of 0.125 applies to "p_speed", giving 112.5, but leaves "limit" at 100.
        Assert.Equal((112.5f, 100f),
            (Buffs.GetBuildEffectValueWithBuff("p_speed", 100, "W", false),
                Buffs.GetBuildEffectValueWithBuff("limit", 100, "W", false)));

        // An empty list clears the temporary parts. The message has no update_buff, so the
        // permanent 0.5 stays.
        ReceiveMessage(ZubMsgNo.ACK_EFFECT, JsonTree.Create("time_buff", "[]"));
        Assert.Equal(0.5f, Buffs.GetTotalBuffValue("10_spd_march"));
    }

    /// <summary>
    /// The four buffs are added to 1 before multiplying: 4 * (1 + 0.125 + 0.25) = 5.5, which rounds
    /// to 6, while 112.5 rounds to 112 because halves go to the even neighbour.
    /// </summary>
    [Theory]
    [InlineData(100f, 0.125f, 0f, 0f, 0f, 112.5f, 112f)]
    [InlineData(4f, 0.125f, 0.25f, 0f, 0f, 5.5f, 6f)]
    [InlineData(-2f, 0f, 0f, 0.125f, 0.125f, -2.5f, -2f)]
    // Calculated in double precision, the next case would have another result. The result of the last case depends on
    // the order in which the buffs are added.
    [InlineData(10f, 0.05f, 0.3f, 0f, 0f, 13.499999f, 13f)]
    [InlineData(10f, 0.05f, 0.05f, 0.05f, 0.2f, 13.499999f, 13f)]
    public void Production_is_calculated_in_single_precision_and_halves_are_rounded_to_even(
        float output, float temporary, float permanent, float temporaryForAll, float permanentForAll,
        float expectedExact, float expectedRounded)
    {
        Buffs.SetBuffValue(BuffKeys.W_YIELD, permanent);
        Buffs.SetBuffValue("10_RES_yield", permanentForAll);
        ReceiveMessage(ZubMsgNo.ACK_EFFECT, JsonTree.Create(
            "time_buff", $$"""
                {"10_W_yield":[{"add":{{temporary}},"endTime":{{Now + 60}}}],
                 "10_RES_yield":[{"add":{{temporaryForAll}},"endTime":{{Now + 60}}}]}
                """));
        Assert.Equal(
            (expectedExact, expectedRounded),
            (Buffs.GetBuildEffectValueWithBuff("p_speed", output, "W", false),
                Buffs.GetBuildEffectValueWithBuff("p_speed", output, "W", true)));
    }

    /// <summary>
    /// Raising multiplies by 1 + buff and lowering divides by it: 600 with 0.5 gives 900 or 400,
    /// not 300. A negative buff swaps the directions, so 1000 with -0.3 becomes 700 or 1428.5714.
    /// </summary>
    [Theory]
    [InlineData(600f, 0.5f, 900f, 400f)]
    [InlineData(600f, 0f, 600f, 600f)]
    [InlineData(3600f, 0.2f, 4320f, 3000f)]
    [InlineData(1100f, 0.1f, 1210f, 1000f)]
    [InlineData(1000f, -0.3f, 700f, 1428.5714f)]
    public void Buffs_raise_and_lower_values_without_rounding(float value, float buff, float increased,
        float reduced) =>
        Assert.Equal((increased, reduced),
            (ZubBuffController.CalAddBuffValue(value, buff), ZubBuffController.CalSubBuffValue(value, buff)));

    [Fact]
    public void The_number_of_city_buffs_includes_items_fever_donations_and_temples()
    {
        ReceiveMessage(ZubMsgNo.ACK_CRAZE_TIME, JsonTree.Create("uidk", "1_1", "time", Now + 60, "totalTime", 900));
        Store.SetSubJsonTree("ancientView.donateView", JsonTree.Create("state", 3, "stateEndTime", Now - 1));
        Store.SetSubJsonTree("mainCityBuff", JsonTree.Parse($$"""
            {"buff_info":{"A":{"endTime":{{Now + 60}} },"B":{"endTime":{{Now}} } },
             "AncientKingdomBuff":[{"wonderId":"401","uniqueId":"401_3"},{"wonderId":"1401","uniqueId":"1401_1"},
               {"wonderId":"100","uniqueId":"100_1"},{"wonderId":"402","uniqueId":"2"}]}
            """)!);
        // Both counts use the same data. Being in the realm adds three, 8 instead of 5.
        Assert.Equal((1 + 1 + 2 + 1, 5 + 3), (CountBuffs(isInRealm: false), CountBuffs(isInRealm: true)));

        int CountBuffs(bool isInRealm)
        {
            // These flags are static and outlast the test's player, so their old values are put
            // back for later tests.
            var before = (GlobalManager.IS_NEW_MAP, GlobalManager.SELF_IN_ANCIENT);
            (GlobalManager.IS_NEW_MAP, GlobalManager.SELF_IN_ANCIENT) = (true, isInRealm);
            var count = Buffs.GetCityBuffCount();
            (GlobalManager.IS_NEW_MAP, GlobalManager.SELF_IN_ANCIENT) = before;
            return count;
        }
    }

    [Theory]
    [InlineData(10, 15)]
    [InlineData(40, 40)]
    public void Alliance_research_takes_effect_when_it_ends_and_never_lowers_a_buff(int before, int after)
    {
        // The clock must exist before Now + 5 is calculated, because the research ends by this
        // clock and not by the real one.
        using var clock = new Core.ManualClock();
        Buffs.SetBuffValue(BuffKeys.U_FLAG_NUM, before);
        ReceiveMessage(ZubMsgNo.ACK_GROUP_TECH_UPDATE, JsonTree.Create("id", "U_FLAGS", "lv", 3, "eTime", Now + 5));
        Host.Run(2);
        Assert.Equal(before, Buffs.GetBuffValue2(BuffKeys.U_FLAG_NUM));
        clock.Advance(5);
        Host.Run(2);
        Assert.Equal(after, Buffs.GetBuffValue2(BuffKeys.U_FLAG_NUM));
    }

    [Fact]
    public void The_shield_ends_when_the_map_shows_the_players_city_without_it()
    {
        SetTable("kelda_rule", """{"peace_cd":500}""");
        Store.UpdatePropertySet(
            new JsonTree { ["time_buff.10_peace_condition"] = JsonTree.Parse(
                $$"""{"a":[{"add":1,"endTime":{{Now + 60}}}]}""")!["a"] });
        // The player is 1_1, so a craze of 2_1 must not count. The one buff counted is the shield.
        ReceiveMessage(ZubMsgNo.ACK_CRAZE_TIME, JsonTree.Create("uidk", "2_1", "time", Now + 60));
        Assert.Equal(1, Buffs.GetCityBuffCount());

        // Each of these three cells differs from the player's city in one respect: k, uid or type.
        // None of them may end the shield, although they report a peace of 0 too.
        ReceiveMessage(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, CreateCell(k: 2, "1_1"));
        ReceiveMessage(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, CreateCell(k: 1, "2_1"));
        ReceiveMessage(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, CreateCell(k: 1, "1_1", MAP_TP.RES));
        Assert.True(Buffs.IsPeaceState());
        ReceiveMessage(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, CreateCell(k: 1, "1_1"));
        Assert.False(Buffs.IsPeaceState());
        // The cooldown starts at the peace_cd of 500. The range allows for up to two seconds
        // passing during the test.
        Assert.InRange(Buffs.GetPeaceStateCdSeconds(), 498, 500);

        static JsonTree CreateCell(int k, string uid, MAP_TP type = MAP_TP.CITY) => JsonTree.Create("mapCellData",
            JsonTree.Create("k", k, "tp", (int)type, "uid", uid, "info", JsonTree.Create("peace", 0)));
    }

    /// <summary>
    /// Dispatching runs the handlers directly, so the tests can check the result on the next line
    /// without waiting.
    /// </summary>
    private void ReceiveMessage(short messageNumber, JsonTree data) =>
        Player.Need<ZubMsgDispatch>().Dispatch(messageNumber, data);
}
