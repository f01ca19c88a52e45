/*
 * Shows time-limited packs one page at a time and starts the purchase of the visible one. OnShow
 * takes the packs and the end time from the arguments and opens a random page. Every page change
 * goes through ShowPage, which draws the pack and stores its id for Buy. The screen closes itself
 * when the offer has ended, either on a page change or when the countdown runs out.
 */
namespace Movra.Game;

/// <summary>Offers packs of diamonds and items for a limited time, with one pack on each page.</summary>
public class UIRandomBox : XUI
{
    /// <summary>
    /// Zero-based page, kept within the list by ShowPage.
    /// </summary>
    private int index;
    private List<JsonTree> items = [];
    private string randomId = "";
    private int random_last_time;

    public UIRandomBox() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    private static SceneObject Player => GlobalManager.main_actor!;

    /// <param name="items">The table rows of the packs.</param>
    /// <param name="random_last_time">When the offer ends, in server time.</param>
    public static void Show(List<JsonTree> items, int random_last_time) =>
        UIMgr.instance.ShowUI("RandomBoxUI", JsonTree.Create("items", items, "random_last_time", random_last_time));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (items, random_last_time) = (e.ps.GetSubJsonTreeList("items"), e.ps.GetInt("random_last_time"));
        // ShowPage needs at least one pack: with an empty list, its clamp would get an upper bound
        // of -1 and throw.
        if (items.Count == 0)
            CloseUI();
        else
            ShowPage(GlobalManager.random.Next(items.Count));
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The neighbouring page is passed on unchecked, since ShowPage limits it.
        xButton("preBtn").SetListener(() => ShowPage(index - 1));
        xButton("nextBtn").SetListener(() => ShowPage(index + 1));
        xButton("btn").SetListener(Buy);
    }

    private void ShowPage(int page)
    {
        // Calculated anew for each page, because time has passed since the last one. An expired
        // offer closes the screen before anything is drawn.
        var secondsLeft = random_last_time - TimeMgr.instance.GetTimeStamp();
        if (secondsLeft < 1)
        {
            CloseUI();
            return;
        }
        // With 3 packs, page -1 becomes 0 and page 3 becomes 2.
        index = Math.Clamp(page, 0, items.Count - 1);
        var pack = items[index];
        var (diamonds, bonusDiamonds) = (pack.GetInt("diamond"), pack.GetInt("usual_giving_diamond"));
        // Buy sends this id, so it has to change together with the visible page.
        randomId = pack.GetString("id");
        SetText("Tip", string.Format(
            CultureInfo.InvariantCulture, Localization.Get("D_payment_tips5"), diamonds + bonusDiamonds,
            pack.GetInt("item_diamond_value")));
        xWidget<Sprite>("desc").SetLangSprite("s_random_box_desc" + pack.GetString("des_type"));
        SetText("diamond", $"{diamonds:N0}");
        SetText("givingDiamond", $"{bonusDiamonds:N0}");
        SetText("free", $"({Localization.Get("word_freeofcharge")})");
        SetText("originalPrice", PayController.GetPrice(PaymentPriceType.original_price, pack));
        SetText("price", PayController.GetPrice(PaymentPriceType.price, pack));
        // The index counts from 0 but the label from 1, so the first of 3 packs shows "1/3".
        SetText("page", $"{index + 1}/{items.Count}");
        xButton("preBtn").SetEnabled(index > 0);
        xButton("nextBtn").SetEnabled(index < items.Count - 1);
        xWidget<XCountdown>("countdown").StartCountdown(secondsLeft, CloseUI);
        ShowContents(pack.GetSubJsonTree("item", JsonTree.Empty));
    }

    private void ShowContents(JsonTree contents)
    {
        var list = xWidget<XList>("list");
        // The keys are item ids and the values their amounts. The list gets one element per key,
        // so each position in the loop exists.
        list.Resize(contents.Count);
        foreach (var (position, id) in contents.GetKeys().Index())
            list[position].Object.Need<XZubViewBox>().SetItem(id, contents.GetInt(id));
    }

    private void SetText(string label, string text) => xLabel(label).Text = text;

    private void Buy() => Player.Need<ZubShopController>().BuyPack(randomId);
}
