namespace Movra.Game;

/// <summary>
/// Asks the player to confirm spending diamonds. After the confirmation, the callback receives as "select" whether the
/// player has ticked "don't ask again".
/// </summary>
public class UIStoneShopTipBox : HeroDialog
{
    public static void Show(string message, int price, UIEventCallback? cb) =>
        UIMgr.instance.ShowUI("StoneShopTipBoxUI", JsonTree.Create("message", message, "diamon", price, "cb", cb));

    protected override void Draw()
    {
        SetText("Message", Args.GetString("message"));
        SetText("diamon", Args.GetInt("diamon"));
        OnTap("buy_btn", () =>
        {
            CloseUI();
            if (Shortage.CheckAffordable("D", Args.GetInt("diamon"), "msg_code_2"))
                Args.GetUIEventCallback("cb")?.Invoke(JsonTree.Create("select", xWidget<Toggle>("checkbox_bg").Value));
        });
    }
}
