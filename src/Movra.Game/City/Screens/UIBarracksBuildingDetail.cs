namespace Movra.Game;

/// <summary>The levels of barracks.</summary>
public class UIBarracksBuildingDetail() : UIBuildingDetail(
    new("strength", "strength", DetailForm.Integer),
    new("every_soldier_limit", "every_soldier_limit", DetailForm.Buffed) { Buff = BuffKeys.TRAIN_SCALING },
    new("extra_effect", "extra_effect", DetailForm.Extra))
{
    public static void Show(string build_id, int build_lv, string idu) =>
        Focus("BarracksBuildingDetailUI", build_id, build_lv, idu);

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btnSoldier").SetListener(UITroopDetail.Show);
    }
}
