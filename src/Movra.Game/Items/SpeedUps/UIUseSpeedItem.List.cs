namespace Movra.Game;

public partial class UIUseSpeedItem
{
    private const int MinLimitSeconds = 3600;

    /// <summary>
    /// The task to raise the castle to level 4, which is the first work worth speeding up: its id on other servers, and
    /// its id on the loopback server.
    /// </summary>
    private static readonly string[] s_firstSpeedUpTasks = ["GD_291", "GD_13"];

    /// <summary>The sizes of speed-up items, in minutes.</summary>
    private static readonly int[] effType = [1, 3, 5, 15, 30, 60, 180, 480, 900, 1440, 4320, 10080, 43200];

    /// <summary>
    /// Returns the seconds of the largest item to offer for a remaining time: the first size that exceeds it, but at
    /// least an hour.
    /// </summary>
    internal static int GetMaxItemSeconds(int remaining)
    {
        var minutes = Array.Find(effType, minutes => minutes * 60 > remaining) is not 0 and var found
            ? found
            : effType[^1];
        return Math.Max(MinLimitSeconds, minutes * 60);
    }

    /// <param name="isNews">Whether the list is only refreshed and keeps its scroll position.</param>
    private void UpdateList(bool isNews = false)
    {
        if (!m_is_active)
            return;
        var (free, largest) = (Player.GetHallowrController().FreeItem, GetMaxItemSeconds(SecondsWithoutFreeTime));
        var rows = GetCandidates().Where(row =>
        {
            var id = row.GetString("id");
            return (Items.GetItemCount(id) > 0 || GetPrice(id) > 0)
                && (id == free || UIUseSpeedItems.GetSpeedTime(row) <= largest);
        }).ToList();
        var list = xWidget<XList>("list");
        list.Resize(rows.Count);
        foreach (var (index, row) in rows.Index())
            Fill(list[index].Object, row, row.GetString("id") == free);
        if (!isNews)
            xWidget<ScrollView>("Info/Panel").ResetPosition();
        if (!rows.Exists(row => row.GetString("id") == free))
            HighlightRecommended(list, rows, isNews);
    }

    private IEnumerable<JsonTree> GetCandidates()
    {
        const int general = (int)enItemType.ALL_SPEED_UP;
        var all = Items.GetItemsByType(general).OrderBy(Order);
        if (m_type == general)
            return all;
        var own = Items.GetItemsByTypeForUse(m_type).OrderBy(Order);
        return can_use_all_speed_item ? own.Concat(all) : own;

        static int Order(JsonTree row) => row.GetInt("sort");
    }

    private static int GetPrice(string id) => Player.GetZubCityController().ItemIdGetItemSell(id);

    private void Fill(SceneObject element, JsonTree row, bool isFree)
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
            UIUseSpeedItems.Show(id, m_timeCd, m_obj, m_isBuilding, OnChosen, m_can_use_free_time);
        }
    }

    /// <summary>Highlights the recommended item and shows an arrow at its button.</summary>
    private void HighlightRecommended(XList list, List<JsonTree> rows, bool isNews)
    {
        var chosen = SelectItem(rows);
        if (chosen < 0 && rows.Count > 0 && s_firstSpeedUpTasks.Any(Player.GetTaskController().CheckTaskIsDoing))
            chosen = 0;
        if (chosen < 0)
            return;
        var element = list[chosen].Object;
        if (!isNews)
            xWidget<ScrollView>("Info/Panel").Show(element, instant: true);
        element.Need<XSpeedItemRow>().SetLight(true);
        var button = element.Need("UseBtn");
        GuideActionManager.ForceAddClickRect("btn_use_item", button);
        ArrowManager.ShowArrowAtObj(button, ArrowDirection.RIGHT, "", 0, null);
    }

    /// <summary>
    /// Returns the index of the recommended item, or -1: the largest one that isn't longer than the remaining time, if
    /// the player has enough of it to finish. Items made for this kind of work take precedence over general ones.
    /// </summary>
    private int SelectItem(List<JsonTree> rows)
    {
        const int general = (int)enItemType.ALL_SPEED_UP;
        var hasFreeTime = m_type is (int)enItemType.RESEARCHER_SPEED_UP or (int)enItemType.BUILD_SPEED_UP;
        var remaining = GetCurSec(m_end_time) - (hasFreeTime ? VipFreeTime : 0);
        var rules = Player.GetItemController();
        return rows.Select((row, index) => (row, index)).Reverse().OrderBy(entry => entry.row.GetInt("type") == general)
            .Where(entry => UIUseSpeedItems.GetSpeedTime(entry.row) <= remaining
                && Items.GetItemCount(entry.row.GetString("id")) >= rules.getNeedItemCount(entry.row, remaining))
            .Select(entry => entry.index).FirstOrDefault(-1);
    }
}
