namespace Movra.Game;

/// <summary>
/// Announces that a building has earned a star, and lets the player confirm the star. Until then, the building shows
/// the level before the star.
/// </summary>
public class UIBuildingUpgradeStar : XUI
{
    private const string Screen = "BuildingUpgradeStarUI";

    private string build_idu = "";
    private string build_id = "";
    private string uiName_ = "";

    public UIBuildingUpgradeStar() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    /// <param name="shownLevel">The level that the building shows until the star is confirmed.</param>
    /// <param name="uiName">The name of the screen to refresh after the confirmation; empty for none.</param>
    public static void Show(int shownLevel, string slotId, string buildingType, string? uiName) =>
        UIMgr.instance.ShowUI(Screen,
            JsonTree.Create("tips", shownLevel, "build_idu", slotId, "build_id", buildingType, "uiName", uiName));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (build_idu, build_id, uiName_) =
            (e.ps.GetString("build_idu"), e.ps.GetString("build_id"), e.ps.GetString("uiName"));
        var level = e.ps.GetInt("tips");
        var stars = BuildingScreens.StarsAt(level);
        xLabel("star1").SetInt(stars);
        xLabel("star2").SetInt(stars + 1);
        var gain = StrengthAt(level) - StrengthAt(level - 1);
        xLabel("StrengthG/Label").Text =
            $"[E1B000]{Localization.Get("word_ff")}[-] [FFE5C4]+{NumberFormat.Grouped(gain)}[-]";
        BuildingScreens.ShowModel(this, build_id, level + 1);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("btn")
            .SetListener(() => GlobalManager.main_actor!.GetZubCityController().DelBuildingTips(build_idu, () =>
            {
                CloseUI();
                if (uiName_.Length > 0)
                    UIMgr.instance.OnEvent(uiName_, "RefreshView");
            }));
    }

    private int StrengthAt(int level) => ZubCityController.GetBuildingCfg(build_id, level)?.GetInt("strength") ?? 0;
}
