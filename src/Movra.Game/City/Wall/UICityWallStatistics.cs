/*
 * Lists the wall's durability, trap totals and defenders, and below them the number of each trap
 * type. Draw only sends a request; the reply runs UpdateInfo, which fills the trap list and then
 * calls ShowCounts. While the wall burns, ShowCounts keeps itself going with a timer.
 */
namespace Movra.Game;

/// <summary>Shows the durability of the wall and the numbers of its traps and defenders.</summary>
public class UICityWallStatistics : WallScreen
{
    public static void Show(string build_id, string build_lv) =>
        UIMgr.instance.ShowUI("CityWallStatisticsUI", JsonTree.Create("build_id", build_id, "build_lv", build_lv));

    protected override void Draw() => UpdateUI();

    protected override void UpdateInfo()
    {
        var traps = Store.GetSubJsonTree("wall_data.traps_list", JsonTree.Empty);
        xWidget<XList>("Info3")
            .FillNameValues(traps.Keys.Select(id => ("arms_name_" + id, $"{traps.GetInt(id + ".sum")}")));
        SetActive("Traps", !traps.IsEmpty);
        ShowCounts();
    }

    private void ShowCounts()
    {
        var defenders = Store.GetSubJsonTree("wall_data.formation")?.Count ?? 0;
        var maxTraps = WallEffect.GetInt("trap_num");
        var traps = Store.GetSubJsonTree("wall_data.traps_list");
        xWidget<XList>("Info1").FillNameValues(
        [
            ("Rampart_32", NumberFormat.Fraction(City.WallDurability, WallInfo.GetInt("max_hp"))),
            ("Rampart_33", NumberFormat.Fraction(TroopTable.GetTotalCount(traps, "sum"), maxTraps)),
            ("Rampart_34", $"{defenders}/{UICityDefenseWall.defHeroCount}"),
            ("Rampart_35", NumberFormat.Fraction(TroopTable.GetTotalCount(traps, "hurt"), maxTraps)),
        ]);
        // Each run schedules just the next one, a second later, so the repetition ends by itself
        // once the fire is out. Only these four rows are refilled, not the trap list.
        if (IsBurning)
            TimerMgr.instance.SetDelayTimer(this, nameof(UICityWallStatistics), 1, ShowCounts);
    }
}
