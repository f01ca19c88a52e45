using static Movra.Game.ConfigManager;
using static Movra.Game.ShopViews;

namespace Movra.Game;

/// <summary>Turns soul stones into soul dust, which one of the shops accepts as payment.</summary>
[RequiresChild("item_nums_MP", typeof(XItemNums))]
[RequiresChild("item_nums_SS", typeof(XItemNums))]
public class UIDecomposeShop : ShopScreen
{
    private readonly OrderedDictionary<string, int> m_selectedCounts = [];

    /// <summary>How many of each soul stone the player had when the list was last updated.</summary>
    private readonly Dictionary<string, int> m_ownedCounts = [];

    public static void Show() => UIMgr.instance.ShowUI("DecomposeShopUI");

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowStones, BagPath);
        OnTap("btnDecompose", () =>
        {
            var counts = new JsonTree();
            foreach (var (id, count) in m_selectedCounts.Where(static stone => stone.Value > 0))
                counts[id] = count;
            Shop.DecomposeItem(counts, WhileOpen(_ => Draw()));
        });
        GlobalManager.instance.eventService.SetEventListener(CommonEventName.UpdateDecomposeData, this,
            e => OnSelectionChanged(e.ps));
    }

    protected override void Draw()
    {
        m_selectedCounts.Clear();
        ShowStones();
        xWidget<ScrollView>("ContainerItems").ResetPosition();
        xWidget<ScrollView>("ContainerSelected").ResetPosition();
    }

    private void ShowStones()
    {
        foreach (var (id, count) in m_selectedCounts.ToList())
        {
            var owned = Items.GetItemCount(id);
            if (owned == 0)
                m_selectedCounts.Remove(id);
            else
                // Keeps the selected number. If all stones of a kind were selected, newly received ones are selected
                // too.
                m_selectedCounts[id] = count == m_ownedCounts[id] ? owned : Math.Min(count, owned);
        }
        foreach (var id in (ReadOnlySpan<string>)["MP", "SS"])
            xWidget<XItemNums>("item_nums_" + id).SetItem(id, Items.GetItemCount(id));
        var stones = Items.GetBagItemsByType((int)enItemType.SOULSTONE,
            static row => row.GetSubJsonTree("resolve") is { IsEmpty: false });
        xWidget<XList>("ContainerItems").Fill(stones.OrderBy(static row => row.GetInt("sort")), (cell, row) =>
        {
            var id = row.GetString("id");
            m_ownedCounts[id] = Items.GetItemCount(id);
            cell.Need<XItemSelectedState>().SetItemId(id, OnSelectionChanged,
                m_selectedCounts.ContainsKey(id));
        });
        SetActive("none", stones.Count == 0);
        ShowSelection();
        ShowDustTotal();
    }

    private void OnSelectionChanged(JsonTree choice)
    {
        var id = choice.GetString("itemId");
        var previousCount = m_selectedCounts.Count;
        if (choice.GetBool("state"))
            m_selectedCounts[id] = choice.GetInt("count");
        else
            m_selectedCounts.Remove(id);
        if (m_selectedCounts.Count != previousCount)
            ShowSelection();
        ShowDustTotal();
    }

    private void ShowSelection() => xWidget<XList>("ContainerSelected").Fill(
        m_selectedCounts,
        static (cell, stone) => cell.Need<XDecomposeItemCell>().SetItemId(stone.Key, stone.Value));

    private void ShowDustTotal() => xWidget<XItemNums>("item_nums").SetItem("SS", m_selectedCounts.Sum(
        static stone =>
            stone.Value * GetCounts(Row("item", stone.Key).GetSubJsonTree("resolve")).Sum(static dust => dust.Count)));
}
