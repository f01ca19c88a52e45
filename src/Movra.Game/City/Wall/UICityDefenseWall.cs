/*
 * Summarises the wall as three count cards and its durability, and opens the screen behind each
 * card. Show requests the wall's state first and opens the window from the reply, so Draw can
 * paint from the Store without a request of its own. UpdateInfo reads everything afresh, which
 * lets the redraw registered by WallScreen run it again whenever the wall or building data
 * changes.
 */
namespace Movra.Game;

/// <summary>Shows the state of the wall, with buttons for its defending heroes, its repair and its traps.</summary>
public class UICityDefenseWall : WallScreen
{
    /// <summary>The maximum number of heroes that can defend the wall.</summary>
    public static int defHeroCount =>
        TroopTable.GetBuildingEffect(EnumBuildName.Castle, City.castleLevel).GetInt("hero_limit");

    private string build_id => Building.GetString("build_id");

    private int build_lv => Building.GetInt("build_lv");

    public static void Show(string build_idu) =>
        City.WallView(reply =>
            UIMgr.instance.ShowUI("CityDefenseWallUI", JsonTree.Create("build_idu", build_idu, "data", reply)));

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("defense_hero", static () => UIHeroGuardingCity.Show(defHeroCount));
        OnTap("wall_repair", () => UICastleWallRepair.Show(m_build_idu));
        OnTap("trap_workshop", () => UITrapWorkShop1.Show(build_id, NumberFormat.ToInvariant(build_lv)));
        OnTap("trap_repair", () => UITrapRepair.Show(build_id, build_lv));
    }

    protected override void Draw()
    {
        UpdateInfo();
        // The arrow appears only while the task being waited for is to train traps.
        if (TaskManager.instance.waitTask is { type: (int)TASK_SUB_TYPE.Train_Trap })
            PointAt("trap_workshop", ArrowDirection.BUTTOM);
    }

    protected override void UpdateInfo()
    {
        var traps = Store.GetSubJsonTree("wall_data.traps_list");
        var maxTraps = BuildingEffect.GetInt("trap_num");
        // The level is written out only up to MaxLevelWithoutStars; above it the title stands
        // alone.
        SetText("title",
            BuildingScreens.Title(build_id)
                + (build_lv <= BuildingScreens.MaxLevelWithoutStars ? $" Lv.{build_lv}" : ""));
        ShowCount("defense_hero", "Rampart_4", Store.GetSubJsonTree("wall_data.formation")?.Count ?? 0, defHeroCount);
        // Both trap counts are capped for display: 120 traps with room for 100 appear as 100/100.
        // UICityWallStatistics shows the uncapped number.
        ShowCount("trap_workshop", "Rampart_6", Math.Min(TroopTable.GetTotalCount(traps, "sum"), maxTraps), maxTraps);
        ShowCount("trap_repair", "Rampart_7", Math.Min(TroopTable.GetTotalCount(traps, "hurt"), maxTraps), maxTraps);
        SetActive("wall_repair/point", IsBurning || IsDamaged);
        ShowDurability();
    }

    private void ShowCount(string cardName, string nameKey, int count, int max) =>
        xWidget<XCastleWallProgress>(cardName).SetInfo(count, max, TroopTable.Ratio(count, max), nameKey);
}
