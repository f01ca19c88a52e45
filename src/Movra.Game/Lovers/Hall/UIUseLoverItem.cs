using static Movra.Game.LoverController;
using static Movra.Game.ZubShopController.EUseDiamondTipFlag;

namespace Movra.Game;

/// <summary>Uses items that add searches, luck, visits or lessons. If the player has none, buys them first.</summary>
public class UIUseLoverItem : LoverScreen
{
    private static readonly Dictionary<string, (string Name, string Effect, ZubShopController.EUseDiamondTipFlag Purpose)> s_itemInfo = new()
    {
        [LUCK_NUM_ITEM] = ("visit_3", "luck", BUY_ITEM_BOX_LUCK_DAN),
        [TRAIN_ITEM] = ("child_11", "train_time", BUY_ITEM_BOX_TRAIN_DAN),
        [LOVE_DAN] = ("lover_16", "call", BUY_ITEM_BOX_LOVE_DAN),
        [FIND_NUM_ITEM] = ("visit_2", "search", BUY_ITEM_BOX_SEARCH_DAN),
    };

    private int maxNum, curNum;
    private bool m_isBuying;

    private string ItemId => Args.GetString("itemid");

    private int Price => Table("item_sell").GetInt(ItemId + ".D_purchase") * curNum;

    /// <param name="cb">Receives the number of lesson items to use as "num", and has to send the request. Not called
    /// for the other items, whose requests this screen sends.</param>
    public static void Show(string itemid, int maxNum, XCallbackFunc? cb)
    {
        if (maxNum >= 1 && s_itemInfo.ContainsKey(itemid))
            Open("UseLoverItemUI", "itemid", itemid, "maxNum", maxNum, "cb", cb);
    }

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(OnBagChanged, BagPath);
        xWidget<Slider>("progress").Handlers.Add(share => SetAmount((int)MathF.Round(share * maxNum)));
        OnTap("subBtn", () => SetAmount(curNum - 1));
        OnTap("addBtn", () => SetAmount(curNum + 1));
        OnTap("okBtn", () =>
        {
            if (m_isBuying)
                ConfirmPrice(Price, s_itemInfo[ItemId].Purpose, Use);
            else
                Use();
        });
    }

    protected override void Draw()
    {
        var (item, owned) = (Items.GetItemCfg(ItemId)!, Items.GetItemCount(ItemId));
        m_isBuying = owned == 0;
        maxNum = m_isBuying ? Args.GetInt("maxNum") : Math.Min(owned, Args.GetInt("maxNum"));
        SetText("titleLab", Text(m_isBuying ? "prison_8" : "word_use"));
        SetActive("diamond", m_isBuying);
        xWidget<XZubViewBox2>("itemIcon").SetItem(item);
        SetText("iconName", Text(item.GetString("name")));
        SetText("iconNum", NameValue("word_number", owned));
        SetAmount(1);
    }

    private void OnBagChanged()
    {
        var amount = curNum;
        Draw();
        SetAmount(amount);
    }

    private void SetAmount(int count)
    {
        curNum = Math.Clamp(count, 1, maxNum);
        xWidget<Slider>("progress").SetSilently((float)curNum / maxNum);
        xButton("subBtn").SetEnabled(curNum > 1);
        xButton("addBtn").SetEnabled(curNum < maxNum);
        SetText("selectNum", curNum);
        SetText("btnLab", m_isBuying ? Price : Text("word_ok"));
        var (name, effect, _) = s_itemInfo[ItemId];
        var effectPerItem = Items.GetItemCfg(ItemId)!.GetInt("effect." + effect);
        var luck = Lovers.GetCurLuck() + curNum * effectPerItem;
        SetText("luckNum", NameValue(name, ItemId == LUCK_NUM_ITEM
            ? $"[{(luck + effectPerItem < MaxLuck ? "ffe5c4" : "bb0303")}]{luck}[-]/{MaxLuck}"
            : NumberFormat.Fraction(curNum * effectPerItem, maxNum * effectPerItem)));
    }

    private void Use()
    {
        CloseUI();
        Action<int> send = ItemId switch
        {
            LUCK_NUM_ITEM => Lovers.AddLuck,
            LOVE_DAN => Lovers.AddCall,
            FIND_NUM_ITEM => Lovers.AddFind,
            _ => count => (Args.GetObject("cb") as XCallbackFunc)?.Invoke(JsonTree.Create("num", count)),
        };
        send(curNum);
    }
}
