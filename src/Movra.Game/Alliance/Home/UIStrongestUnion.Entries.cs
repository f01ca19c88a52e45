/*
 * Binds the feature buttons once, and redraws their visibility and badges from the store, the mail
 * counts and the world's rally lists. UpdateFeatureButtons does the whole redraw, while
 * UpdateBuildingRed can also run alone after a building change. The scroll arrows are worked out
 * anew when the list moves or stops, and after each redraw, since hiding a button can change the
 * height of the list.
 */
namespace Movra.Game;

// The buttons that open the alliance's features, with their badges.
public partial class UIStrongestUnion
{
    private void BindFeatureButtons()
    {
        OnTap("UnionWonder", UIStrongestUnionWonder.Show);
        // The lambda reads gid at the tap; the record behind it is replaced on each reload.
        OnTap("UnionWarTab", () => UIStrongestUnionWarInfo.Show(gid));
        OnTap("UnionImpeach", UIImpeach.ShowUI);
        OnTap("UnionTechBtn", UIStrongestUnionTech.Show);
        OnTap("UnionGrowthTask", UIUnionGrowthTask.Show);
        OnTap("UnionForeignMessageBtn", () => UIStrongestUnionDiplomaticMessage.Show(gid));
        OnTap("UnionStoreBtn", UIStrongestUnionStore.Show);
        OnTap("UnionBuildingBtn", UIUnionBuilding.Show);
        OnTap("UnionWarehouseBtn", UIUnionWarehouse.Show);
        OnTap("UnionPowerRankBtn", () => UIStrongestUnionPowerRank.Show(UnionTexts.FormatTaggedName(data), gid));
        OnTap("UnionRecruteBtn", static () =>
        {
            if (Union.IsR4R5)
                UIResetLordGenius.Show("UN_HORN", "", static () => Union.SendUnionRecruit(null));
            else
                ShowMessage("Maincity_1_86");
        });
        RedrawOn(UpdateFeatureButtons, "groupTech", "groupGrowthTaskView");
        Skin.SubPanel.Moved = Skin.SubPanel.Stopped = UpdateArrows;
    }

    private void UpdateFeatureButtons()
    {
        SetActive("UnionImpeach", Union.IsShowImpeachVoteBtn());
        // RequestProgress tests the same permission before it asks for the tech data that this
        // button's badge counts.
        SetActive("UnionTechBtn", Store.GetInt("actAuthority.group_tech") != 0);
        SetActive("UnionBuildingBtn", GlobalManager.IS_NEW_MAP);
        SetActive("UnionWarehouseBtn", GlobalManager.IS_NEW_MAP);

        var wonders = Store.GetSubJsonTreeList("group.wonder").Count;
        var rallies = World.rallyList.Count + World.beRallyList.Count;
        SetText("UnionWonder/note", UnionTexts.Format("union_wonders_held", wonders));
        SetText("UnionWarTab/note", UnionTexts.Format("union_rallies", rallies));
        xSubObject("UnionWonder").SetGuideCount(wonders);
        xSubObject("UnionWarTab").SetGuideCount(rallies);
        xSubObject("UnionImpeach").SetGuideCount(Union.IsShowImpeachVoteRedPoint() ? 1 : 0);
        xSubObject("UnionTechBtn").SetGuideCount(Store.GetInt("groupTech.donate_num"));
        // Until the first reply has stored the progress, the badge stays at 0.
        xSubObject("UnionGrowthTask").SetGuideCount(
            Store.ContainsKey("groupGrowthTaskView") ? CountClaimableGrowthTasks() : 0);
        xSubObject("UnionForeignMessageBtn").SetGuideCount(Mail.GetMailRedNumByType(UnionRedPoint.Message));
        Skin.btn_help.SetGuideCount(Mail.GetMailRedNumByType(UnionRedPoint.Help));
        Skin.btn_gift.SetGuideCount(Mail.GetMailRedNumByType(UnionRedPoint.Gift));
        Skin.btn_setting.SetGuideCount(Mail.GetMailRedNumByType(UnionRedPoint.Join));
        UpdateBuildingRed();
        // The SetActive calls above affect the layout, so the corners are measured one frame
        // later.
        NextFrameOnce(nameof(UpdateArrows), _ => UpdateArrows());
    }

    /// <summary>
    /// Counts tasks that are reached but not yet claimed, by the same test as the task screen, and
    /// skips entries that aren't objects. With a counter of 12 and targets of 5, 10 and 20, the
    /// first of them claimed, the result is 1.
    /// </summary>
    private static int CountClaimableGrowthTasks() =>
        (ConfigManager.GetConfig("union_task_growth") ?? JsonTree.Empty).Count(static task =>
            task.Value is JsonTree row && Store.GetInt("groupGrowthTaskView.task_get." + task.Key) != 1
            && Store.GetInt64("groupGrowthTaskView.task_state." + row.GetString("type")) >= row.GetInt64("target_num"));

    private void UpdateBuildingRed()
    {
        // A fortress that can be built counts as one more: 2 tips and a fortress show 3.
        xSubObject("UnionBuildingBtn").SetGuideCount(Union.GetUnionBuildTips() + (Union.FortressOneCanBuild() ? 1 : 0));
        SetActive("buildTip", Union.GetUnionBuildingNum() > 0);
    }

    private void UpdateArrows()
    {
        // An arrow appears if more than this share of the view's height is hidden on its side.
        const float MinHiddenShare = 0.04f;
        var viewCorners = Skin.SubPanel.Panel.WorldCorners;
        var (top, bottom) = (viewCorners[2].Y, viewCorners[0].Y);
        var listCorners = xSubObject("entry_list").Need<LayoutBox>().WorldCorners;
        // Corner 2 gives the upper edge and corner 0 the lower one. For a view from 0 to 500 the
        // limit is 500 * 0.04 = 20: a list whose top is at 530 shows the arrow, one at 515
        // doesn't. The limit keeps tiny offsets from showing an arrow.
        SetActive("preBtn", listCorners[2].Y - top > (top - bottom) * MinHiddenShare);
        SetActive("nextBtn", bottom - listCorners[0].Y > (top - bottom) * MinHiddenShare);
    }
}
