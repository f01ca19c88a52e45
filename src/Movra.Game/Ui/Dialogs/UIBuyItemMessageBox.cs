namespace Movra.Game;

/// <summary>Asks the player to confirm a purchase. The button shows the price, in one or two currencies.</summary>
public class UIBuyItemMessageBox : XUI
{
    public UIBuyItemMessageBox() => modal = MODAL_TYPE.MODAL;

    /// <param name="isStillValid">Called when the player agrees; returns whether the offer is still valid. Null if the
    /// offer can't change.</param>
    /// <param name="priceNow">Returns the current price, which falls with time. Null if the price is fixed.</param>
    public static void Show(
        string icon_sprite_name, int price, string message, UIEventCallback? cb,
        bool show_check_box = false, string icon_sprite_name2 = "", int price2 = 0, Func<bool>? isStillValid = null,
        Func<int>? priceNow = null) =>
        UIMgr.instance.ShowUI("BuyItemMessageBox", JsonTree.Create(
            "icon_sprite_name", icon_sprite_name, "price", price, "icon_sprite_name2", icon_sprite_name2,
            "price2", price2, "message", message, "cb", cb, "show_check_box", show_check_box, "isStillValid",
            isStillValid,
            "priceNow", priceNow));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var parameters = e.ps;
        var secondIcon = parameters.GetString("icon_sprite_name2");
        var (singlePriceButton, doublePriceButton) = (xSubObject("btn"), xSubObject("btn2"));
        singlePriceButton.SetActive(secondIcon.Length == 0);
        doublePriceButton.SetActive(secondIcon.Length > 0);
        if (secondIcon.Length == 0)
        {
            ShowPrice(singlePriceButton, "icon", parameters.GetString("icon_sprite_name"), "Text",
                parameters.GetInt("price"));
        }
        else
        {
            ShowPrice(doublePriceButton, "icon1", parameters.GetString("icon_sprite_name"), "Text1",
                parameters.GetInt("price"));
            ShowPrice(doublePriceButton, "icon2", secondIcon, "Text2", parameters.GetInt("price2"));
        }
        this.UpdatePriceEverySecond(parameters.GetObject("priceNow") as Func<int>,
            price => ShowPrice(singlePriceButton, "icon", parameters.GetString("icon_sprite_name"), "Text", price));
        xLabel("Message").Text = parameters.GetString("message");
        var toggle = xWidget<Toggle>("checkbox_bg");
        toggle.Value = false;
        toggle.Object.SetActive(parameters.GetBool("show_check_box"));
        (secondIcon.Length == 0 ? singlePriceButton : doublePriceButton).SetListener(() =>
        {
            CloseUI();
            if (parameters.GetObject("isStillValid") is Func<bool> isStillValid && !isStillValid())
                UIMgr.instance.ShowMessage("offer_changed");
            else
                parameters.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("checkbox_value", toggle.Value));
        });
    }

    private static void ShowPrice(SceneObject button, string iconName, string spriteName, string labelName, int price)
    {
        button.Need(iconName).GetComponent<Sprite>().SetSpriteName(spriteName);
        button.Need(labelName).Need<Label>().Text = $"{price:N0}";
    }
}
