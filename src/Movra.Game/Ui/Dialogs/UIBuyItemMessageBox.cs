namespace Movra.Game;

/// <summary>Asks before a purchase; the button shows its price or its two prices.</summary>
public class UIBuyItemMessageBox : XUI
{
    public UIBuyItemMessageBox() => modal = MODAL_TYPE.MODAL;

    /// <param name="stands">Whether the offer is still the one that the question was about, where it can change
    /// meanwhile.</param>
    /// <param name="priceNow">What it costs by now, where time makes it cheaper.</param>
    public static void Show(
        string icon_sprite_name, int price, string message, UIEventCallback? cb,
        bool show_check_box = false, string icon_sprite_name2 = "", int price2 = 0, Func<bool>? stands = null,
        Func<int>? priceNow = null) =>
        UIMgr.instance.ShowUI("BuyItemMessageBox", JsonTree.Create(
            "icon_sprite_name", icon_sprite_name, "price", price, "icon_sprite_name2", icon_sprite_name2,
            "price2", price2, "message", message, "cb", cb, "show_check_box", show_check_box, "stands", stands,
            "priceNow", priceNow));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        var ps = e.ps;
        var second = ps.GetString("icon_sprite_name2");
        var (one, two) = (xSubObject("btn"), xSubObject("btn2"));
        one.SetActive(second.Length == 0);
        two.SetActive(second.Length > 0);
        if (second.Length == 0)
        {
            Price(one, "icon", ps.GetString("icon_sprite_name"), "Text", ps.GetInt("price"));
        }
        else
        {
            Price(two, "icon1", ps.GetString("icon_sprite_name"), "Text1", ps.GetInt("price"));
            Price(two, "icon2", second, "Text2", ps.GetInt("price2"));
        }
        this.FollowPrice(ps.GetObject("priceNow") as Func<int>,
            price => Price(one, "icon", ps.GetString("icon_sprite_name"), "Text", price));
        xLabel("Message").Text = ps.GetString("message");
        var toggle = xWidget<Toggle>("checkbox_bg");
        toggle.Value = false;
        toggle.Object.SetActive(ps.GetBool("show_check_box"));
        (second.Length == 0 ? one : two).SetListener(() =>
        {
            CloseUI();
            if (ps.GetObject("stands") is Func<bool> stands && !stands())
                UIMgr.instance.ShowMessage("offer_changed");
            else
                ps.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("checkbox_value", toggle.Value));
        });
    }

    private static void Price(SceneObject button, string icon, string sprite, string text, int price)
    {
        button.Need(icon).GetComponent<Sprite>().SetSpriteName(sprite);
        button.Need(text).Need<Label>().Text = $"{price:N0}";
    }
}
