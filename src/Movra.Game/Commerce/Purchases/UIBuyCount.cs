namespace Movra.Game;

/// <summary>Base class of the dialogs in which the player chooses how many of an item to buy for diamonds.</summary>
public abstract class UIBuyCount : XUI
{
    /// <summary>
    /// Screens of buildings whose requirements may include the purchased item. They are updated after a purchase.
    /// </summary>
    private static readonly string[] s_buildingScreens =
    [
        "CastleBuildingInfoUI", "CastleWallBuildingInfoUI", "FunctionBuildingInfoUI", "BarracksBuildingInfoUI",
        "HouseBuildingInfoUI", "ResourcesBuildingInfoUI", "WatchTowerBuildingInfoUI",
    ];

    private XNumSelectProcessBar m_countSelector = null!;
    private int m_unitPrice;
    private int m_need_diamond;

    protected UIBuyCount() => modal = MODAL_TYPE.MODAL_WITH_BLUR;

    /// <summary>The arguments with which the dialog was opened.</summary>
    protected JsonTree Arguments { get; private set; } = JsonTree.Empty;

    protected string itemID => Arguments.GetString("item_id");

    protected static ZubShopController Shop => GlobalManager.main_actor!.Need<ZubShopController>();

    private static ZubItemController Items => GlobalManager.main_actor!.GetZubItemController();

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Arguments = e.ps;
        try
        {
            ShowOffer();
        }
        catch (Exception exception)
        {
            GlobalManager.LogException(new InvalidOperationException($"{exception}   itemId:{itemID}", exception));
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_countSelector = xWidget<XNumSelectProcessBar>("NumSelectBar");
        var numberField = xSubObject("numArea");
        numberField.SetListener(() =>
            UINumInput.Show(numberField, typed => m_countSelector.SetNum(typed.GetInt("num"))));
        xButton("use").SetListener(ConfirmPurchase);
    }

    /// <summary>Returns the price of one item and the largest number that can be bought at once.</summary>
    protected abstract (int Price, int Limit) GetOffer();

    /// <summary>Buys the items. Called when the player has confirmed the price.</summary>
    protected virtual void Buy(int count)
    {
        var cb = Arguments.GetUIEventCallback("cb");
        Items.BuyItems(itemID, count, reply =>
        {
            CloseUI();
            foreach (var screen in s_buildingScreens)
                UIMgr.instance.OnEvent(screen, "UpdateUI");
            cb?.Invoke(reply);
        }, Arguments.GetObject("pos") is Vector3 pos && pos != Vector3.Zero
            ? UIMgr.UIWorldPosToDesktopPos(pos)
            : Vector3.Zero);
    }

    private void ShowOffer()
    {
        (m_unitPrice, var limit) = GetOffer();
        xLabel("price").Text = $"{m_unitPrice:N0}";
        xWidget<XZubViewBox>("vb").SetItem(itemID, 0);
        xLabel("itemName").SetTextKey(EquipController.GetZubConfigItemName(itemID));
        xLabel("itemDesc").Text = Items.GetItemDesc(itemID);
        m_countSelector.minNum = 1;
        m_countSelector.SetNum(limit, XNumSelectProcessBar.NumDisplayFormat.Num_MaxNum, UpdatePrice);
        m_countSelector.SetNum(Arguments.GetInt("s_count"));
    }

    private void UpdatePrice()
    {
        m_need_diamond = m_unitPrice * m_countSelector.curNum;
        xLabel("diamondNum").Text = $"{m_need_diamond:N0}";
    }

    private void ConfirmPurchase()
    {
        var count = m_countSelector.curNum;
        if (count < 1)
            UIMgr.instance.ShowMessage("formation_noSelectN");
        else
            Shop.UseDiamond(m_need_diamond, () => Buy(count), null, ZubShopController.EUseDiamondTipFlag.BUY_ITEM_BOX,
                true, true);
    }
}
