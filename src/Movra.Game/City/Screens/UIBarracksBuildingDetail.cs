/*
 * Lists each barracks level with its soldier limit raised by the player's TRAIN_SCALING buff. The
 * inherited code fills the table, and a button set up at the start opens the troop details.
 */
namespace Movra.Game;

/// <summary>Shows what each level of a barracks gives.</summary>
public class UIBarracksBuildingDetail() : UIBuildingDetail(
    new("strength", "strength", LevelTableFormat.Integer),
    new("every_soldier_limit", "every_soldier_limit", LevelTableFormat.Buffed) { BuffKey = BuffKeys.TRAIN_SCALING },
    new("extra_effect", "extra_effect", LevelTableFormat.Extra))
{
    public static void Show(string buildingType, int build_lv, string slotId) =>
        OpenFocused("BarracksBuildingDetailUI", buildingType, build_lv, slotId);

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btnSoldier").SetListener(UITroopDetail.Show);
    }
}
