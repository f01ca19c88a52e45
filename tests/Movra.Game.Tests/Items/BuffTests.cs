namespace Movra.Game.Tests.Items;

public sealed class BuffTests : ItemTest
{
    private ZubBuffController Buffs => Player.GetZubBuffController()!;

    [Fact]
    public void A_buff_is_its_lasting_part_and_what_still_runs()
    {
        Push(ZubMsgNo.ACK_EFFECT, JsonTree.Create(
            "update_buff", """{"10_spd_march":0.5,"10_u_spd_march":0.25}""",
            "time_buff", $$"""{"10_spd_march":[{"add":0.125,"endTime":{{Now + 60}}},{"add":2,"endTime":{{Now}}}],"10_W_yield":[{"add":0.125,"endTime":{{Now + 60}}}]}"""));

        Assert.Equal(0.625f, Buffs.GetTotalBuffValue("10_spd_march"));
        Assert.Equal(0, Buffs.GetTimeBuffValue("10_wt"));
        Assert.Equal((112, 112.5f, 2.5f), (
            Buffs.GetBuildEffectValueWithBuff("p_speed", 100, "W", true), Buffs.GetBuildEffectValueWithBuff("p_speed", 100, "W", false),
            Buffs.GetBuildEffectValueWithBuff("limit", 2.5f, "W", false)));
        Assert.Equal((900, 400), (ZubBuffController.CalAddBuffValue(600, 0.5f), ZubBuffController.CalSubBuffValue(600, 0.5f)));

        Push(ZubMsgNo.ACK_EFFECT, JsonTree.Create("time_buff", "[]"));
        Assert.Equal(0.5f, Buffs.GetTotalBuffValue("10_spd_march"));
    }

    [Fact]
    public void The_shield_falls_when_the_map_shows_the_own_city_without_it()
    {
        Table("kelda_rule", """{"peace_cd":500}""");
        Store.UpdatePropertySet(new JsonTree { ["time_buff.10_peace_condition"] = JsonTree.Parse($$"""{"a":[{"add":1,"endTime":{{Now + 60}}}]}""")!["a"] });
        Push(ZubMsgNo.ACK_CRAZE_TIME, JsonTree.Create("uidk", "2_1", "time", Now + 60));
        Assert.Equal(1, Buffs.GetCityBuffCount());

        Push(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, Cell(k: 2, "1_1"));
        Push(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, Cell(k: 1, "2_1"));
        Assert.True(Buffs.IsPeaceState());
        Push(ZubMsgNo.ACK_MAP_CELL_INFO_SYNC, Cell(k: 1, "1_1"));
        Assert.False(Buffs.IsPeaceState());
        Assert.InRange(Buffs.GetPeaceStateCdSeconds(), 498, 500);

        static JsonTree Cell(int k, string uid) => JsonTree.Create("mapCellData", JsonTree.Create("k", k, "uid", uid, "info", JsonTree.Create("peace", 0)));
    }

    private void Push(short number, JsonTree data) => Player.GetComponent<ZubMsgDispatch>()!.Dispatch(number, data);
}
