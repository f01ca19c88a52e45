namespace Movra.Game;

/// <summary>The church; a bubble tells that soldiers can be called back.</summary>
public sealed class ChurchItem : SceneItem
{
    private const string Node = "churchView";

    protected override bool m_is_have_menu => true;

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnRedPoints(Node);
    }

    /// <summary>Nothing else could stand here, so there is no choice.</summary>
    protected override void B0BuildingBuild(string type) =>
        Focus(() => UIBuildBuildingInfo.Show(ZubChurchController.Church, m_build_idu));

    protected override void UpdateMenuData() => AddMenuItemBtn("word_Revive", "btn_fuhuo", OpenChurch);

    protected override void ShowTips() =>
        ShowTip("TipBg", RedPoints.IsNeedHandle(Node) ? "btn_fuhuo" : null, OpenChurch);

    private void OpenChurch() => UIChurchRevivalSoldier.Show(Idu);
}
