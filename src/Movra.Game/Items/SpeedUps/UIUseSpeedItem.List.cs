namespace Movra.Game;

public partial class UIUseSpeedItem
{
    private const int MinLimitSeconds = 3600;

    /// <summary>
    /// The task to raise the castle to level 4; its id depends on the server. While this task is active, the first item
    /// is highlighted if no other item is recommended.
    /// </summary>
    private static readonly string[] s_firstSpeedUpTasks = ["GD_291", "GD_13"];

    /// <summary>The times that speed-up items save, in minutes.</summary>
    private static readonly int[] s_itemMinutes = [1, 3, 5, 15, 30, 60, 180, 480, 900, 1440, 4320, 10080, 43200];

    /// <summary>
    /// Returns how many seconds the largest offered item may save. This is the smallest value in <see
    /// cref="s_itemMinutes"/> that exceeds the remaining time, but at least an hour.
    /// </summary>
    internal static int GetMaxItemSeconds(int remaining)
    {
        var minutes = Array.Find(s_itemMinutes, minutes => minutes * 60 > remaining) is not 0 and var found
            ? found
            : s_itemMinutes[^1];
        return Math.Max(MinLimitSeconds, minutes * 60);
    }

    private void UpdateList(bool keepScrollPosition = false)
    {
        if (!m_is_active)
            return;
        var (freeItemId, maxItemSeconds) =
            (Player.GetHallowrController().FreeItemId, GetMaxItemSeconds(SecondsWithoutFreeTime));
        var rows = GetCandidates().Where(row =>
        {
            var id = row.GetString("id");
            return (Items.GetItemCount(id) > 0 || GetPrice(id) > 0)
                && (id == freeItemId || UIUseSpeedItems.GetSpeedTime(row) <= maxItemSeconds);
        }).ToList();
        var list = xWidget<XList>("list");
        list.Resize(rows.Count);
        foreach (var (index, row) in rows.Index())
            ShowItem(list[index].Object, row, row.GetString("id") == freeItemId);
        if (!keepScrollPosition)
            xWidget<ScrollView>("Info/Panel").ResetPosition();
        if (!rows.Exists(row => row.GetString("id") == freeItemId))
            HighlightRecommended(list, rows, keepScrollPosition);
    }

    private IEnumerable<JsonTree> GetCandidates()
    {
        const int general = (int)enItemType.ALL_SPEED_UP;
        var generalItems = Items.GetItemsByType(general).OrderBy(GetSortOrder);
        if (m_type == general)
            return generalItems;
        var specific = Items.GetItemsByTypeForUse(m_type).OrderBy(GetSortOrder);
        return can_use_all_speed_item ? specific.Concat(generalItems) : specific;

        static int GetSortOrder(JsonTree row) => row.GetInt("sort");
    }

    private static int GetPrice(string id) => Player.GetZubCityController().ItemIdGetItemSell(id);

    private void ShowItem(SceneObject element, JsonTree row, bool isFree)
    {
        var id = row.GetString("id");
        var price = GetPrice(id);
        element.Need<XSpeedItemRow>().Show(row, Items.GetItemCount(id), price, isFree);
        element.Need("UseBtn").SetListener(ChooseCount);
        element.Need("BuyBtn").SetListener(() =>
        {
            if (Player.Need<ZubShopController>().CheckDiamondEnough(price, true))
                ChooseCount();
        });

        void ChooseCount()
        {
            m_is_change_end_time = false;
            UIUseSpeedItems.Show(id, m_countdown, m_target, m_isBuilding, OnChosen, m_can_use_free_time);
        }
    }

    /// <summary>Highlights the recommended item and shows an arrow at its button.</summary>
    private void HighlightRecommended(XList list, List<JsonTree> rows, bool keepScrollPosition)
    {
        var recommended = FindRecommendedItem(rows);
        if (recommended < 0 && rows.Count > 0 && s_firstSpeedUpTasks.Any(Player.GetTaskController().CheckTaskIsDoing))
            recommended = 0;
        if (recommended < 0)
            return;
        var element = list[recommended].Object;
        if (!keepScrollPosition)
            xWidget<ScrollView>("Info/Panel").Show(element, instant: true);
        element.Need<XSpeedItemRow>().SetHighlighted(true);
        var button = element.Need("UseBtn");
        GuideActionManager.ForceAddClickRect("btn_use_item", button);
        ArrowManager.ShowArrowAtObj(button, ArrowDirection.RIGHT, "", 0, null);
    }

    /// <summary>
    /// Returns the index of the recommended item, or -1. This is the largest item that saves no more than the remaining
    /// time, provided that the player has enough of it to use up this time. Items for this kind of work take precedence
    /// over general speed-up items.
    /// </summary>
    private int FindRecommendedItem(List<JsonTree> rows)
    {
        const int general = (int)enItemType.ALL_SPEED_UP;
        var hasFreeTime = m_type is (int)enItemType.RESEARCHER_SPEED_UP or (int)enItemType.BUILD_SPEED_UP;
        var remaining = GetCurSec(m_end_time) - (hasFreeTime ? VipFreeTime : 0);
        var itemController = Player.GetItemController();
        return rows.Select((row, index) => (row, index)).Reverse().OrderBy(entry => entry.row.GetInt("type") == general)
            .Where(entry => UIUseSpeedItems.GetSpeedTime(entry.row) <= remaining
                && Items.GetItemCount(entry.row.GetString("id")) >= itemController.getNeedItemCount(entry.row,
                    remaining))
            .Select(entry => entry.index).FirstOrDefault(-1);
    }
}
