namespace Movra.Game;

public partial class UIUseSpeedItem
{
    private const int SmallItem = 3600;

    /// <summary>
    /// Raising the castle to level 4, the first work that is worth a speed-up: as other servers call it, and as this one.
    /// </summary>
    private static readonly string[] s_firstSpeedUp = ["GD_291", "GD_13"];

    /// <summary>In minutes. Items beyond the first that is longer than the work are too large for it.</summary>
    private static readonly int[] effType = [1, 3, 5, 15, 30, 60, 180, 480, 900, 1440, 4320, 10080, 43200];

    /// <summary>
    /// The largest item, in seconds, that is offered for some remaining seconds; small ones always are.
    /// </summary>
    internal static int LargestFor(int remaining)
    {
        var minutes = Array.Find(effType, minutes => minutes * 60 > remaining) is not 0 and var found
            ? found
            : effType[^1];
        return Math.Max(SmallItem, minutes * 60);
    }

    /// <param name="isNews">The player stays where he is in the list.</param>
    private void UpdateList(bool isNews = false)
    {
        if (!m_is_active)
            return;
        var (free, largest) = (Player.GetHallowrController().FreeItem, LargestFor(TimeToCover));
        var rows = Offered().Where(row =>
        {
            var id = row.GetString("id");
            return (Items.GetItemCount(id) > 0 || PriceOf(id) > 0)
                && (id == free || UIUseSpeedItems.GetSpeedTime(row) <= largest);
        }).ToList();
        var list = xWidget<XList>("list");
        list.Resize(rows.Count);
        foreach (var (index, row) in rows.Index())
            Fill(list[index].Object, row, row.GetString("id") == free);
        if (!isNews)
            xWidget<ScrollView>("Info/Panel").ResetPosition();
        if (!rows.Exists(row => row.GetString("id") == free))
            Recommend(list, rows, isNews);
    }

    private IEnumerable<JsonTree> Offered()
    {
        const int general = (int)enItemType.ALL_SPEED_UP;
        var all = Items.GetItemsByType(general).OrderBy(Order);
        if (m_type == general)
            return all;
        var own = Items.GetItemsByTypeForUse(m_type).OrderBy(Order);
        return can_use_all_speed_item ? own.Concat(all) : own;

        static int Order(JsonTree row) => row.GetInt("sort");
    }

    private static int PriceOf(string id) => Player.GetZubCityController().ItemIdGetItemSell(id);

    private void Fill(SceneObject element, JsonTree row, bool isFree)
    {
        var id = row.GetString("id");
        var price = PriceOf(id);
        element.Need<XSpeedItemRow>().Show(row, Items.GetItemCount(id), price, isFree);
        element.Need("UseBtn").SetListener(Ask);
        element.Need("BuyBtn").SetListener(() =>
        {
            if (Player.Need<ZubShopController>().CheckDiamondEnough(price, true))
                Ask();
        });

        void Ask()
        {
            m_is_change_end_time = false;
            UIUseSpeedItems.Show(id, m_timeCd, m_obj, m_isBuilding, OnChosen, m_can_use_free_time);
        }
    }

    /// <summary>Points at the best item, if the player has one that fits.</summary>
    private void Recommend(XList list, List<JsonTree> rows, bool isNews)
    {
        var chosen = SelectItem(rows);
        if (chosen < 0 && rows.Count > 0 && s_firstSpeedUp.Any(Player.GetTaskController().CheckTaskIsDoing))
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
    /// The item that takes the largest step without wasting any of it, and of which there are enough; those made for
    /// the work come first.
    /// -1 for none.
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
