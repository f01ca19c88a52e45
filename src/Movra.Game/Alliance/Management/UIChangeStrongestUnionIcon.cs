/*
 * Offers the crests priced in the config's flag_price and keeps the selected one in iconId. Select
 * updates the preview, the marks, the price and the button together, so every change of crest has
 * to go through it. The button pays with diamonds and then sets the crest.
 */
namespace Movra.Game;

/// <summary>Buys another crest for the alliance.</summary>
public class UIChangeStrongestUnionIcon : XUnionUI
{
    private string iconId = "";

    protected override bool IsForMembers => true;

    private static JsonTree Prices => ConfigManager.GetConfig("union")?.GetSubJsonTree("flag_price") ?? JsonTree.Empty;

    private XList Crests => xWidget<XList>("list");

    public static void Show() => Open("ChangeStrongestUnionIconUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        Crests.Refill(Prices.GetKeys(), (cell, crest) =>
        {
            // Select finds the cell to mark by this name.
            cell.Name = crest;
            cell.SetSprite("icon", crest);
            cell.SetListener(() => Select(crest));
        });
        // Shows the known crest at once, then selects again after the reload, which may bring a
        // different one.
        Select(Union.gImg);
        Union.ViewGroupImg(_ => Union.GetMyUnionInfo(_ => Select(Union.gImg)));
    }

    protected override void OnStart()
    {
        base.OnStart();
        // iconId is read when the lambda runs, so this one handler serves whichever crest is
        // selected.
        OnTap("SelectIconBtn", () => Player.Need<ZubShopController>().UseDiamond(
            Prices.GetInt(iconId), () => Union.SetGroupImg(iconId, _ => CloseUI()), Text("castle_upgradeImm"),
            ZubShopController.EUseDiamondTipFlag.CHANGE_UNION_FLAG_ICON, show_stored_value: true,
            show_message_box: true));
    }

    private void Select(string crest)
    {
        iconId = crest;
        // The crest in use cannot be bought again: its price is hidden and the button disabled.
        var isNew = crest != Union.gImg;
        var button = xButton("SelectIconBtn");
        xWidget<Sprite>("SelectIcon").SetSpriteName(crest);
        foreach (var cell in Crests)
            cell.Object.SetActive("selectedicon", cell.Object.Name == crest);
        SetActive("PriceInfo", isNew);
        SetText("Price", Prices.GetInt(crest));
        button.SetTextKey(isNew ? "word_modify" : "word_using");
        button.SetEnabled(isNew);
    }
}
