namespace Movra.Game;

/// <summary>The church. A bubble appears when soldiers can be revived.</summary>
public sealed class ChurchItem : SceneItem
{
    private const string RedPointKey = "churchView";

    protected override bool m_is_have_menu => true;

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnRedPoints(RedPointKey);
    }

    /// <summary>Opens the construction screen directly, because only the church can be built on this slot.</summary>
    protected override void B0BuildingBuild(string type) =>
        MoveIntoView(() => UIBuildBuildingInfo.Show(ZubChurchController.BuildingType, m_build_idu));

    protected override void UpdateMenuData() => AddMenuItemBtn("word_Revive", "btn_fuhuo", OpenChurch);

    protected override void ShowTips() =>
        ShowTip("TipBg", RedPoints.IsNeedHandle(RedPointKey) ? "btn_fuhuo" : null, OpenChurch);

    private void OpenChurch() => UIChurchRevivalSoldier.Show(SlotId);
}
