/*
 * Requests the portrait data, opens with the reply and fills one list with either portraits or
 * frames, depending on the tab. A tap on a cell passes a portrait and a frame to UpdateMainArea,
 * which stores the portrait and sets the preview, price and buttons. After a purchase the data is
 * requested again and the screen redrawn.
 */
namespace Movra.Game;

/// <summary>Shows the lord's portraits, which can be used or bought, and the portrait frames.</summary>
public class UILordHead : LordScreen
{
    private const int ForSaleStatus = 1;

    private JsonTree _portraitData = JsonTree.Empty;

    /// <summary>The selected portrait: the id of its hero without the leading "H".</summary>
    private string m_avatar = "";

    private UIToggleEx Tabs => xWidget<UIToggleEx>("Toggle");
    private bool ShowsFrames => Tabs.currentTab!.Name == "border";

    public static void Show() => MainActorController.LordHeadViwe(static reply => Open("LordHeadUI", "data", reply));

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        (_portraitData, m_avatar) = (e.ps.SubTree("data"), Lord.head[1..]);
        UpdateUI();
    }

    public void UpdateUI()
    {
        List("heads")
            .Fill(_portraitData.SubTree(ShowsFrames ? "avatar_box_list" : "avatar_list").GetKeys(), (cell, id) =>
        {
            // On the frames tab each cell shows the selected portrait with that cell's frame, so a
            // tap there changes the previewed frame and keeps the portrait.
            ShowPortrait(cell, ShowsFrames ? m_avatar : id, ShowsFrames ? id : "");
            cell.SetActive("lock", !ShowsFrames && GetPrice(id) > 0);
            cell.SetListener(() => UpdateMainArea(ShowsFrames ? m_avatar : id, ShowsFrames ? id : ""));
        });
        UpdateMainArea(m_avatar, "");
    }

    public void UpdateUIAfterBuy() => MainActorController.LordHeadViwe(reply =>
    {
        _portraitData = reply;
        UpdateUI();
    });

    protected override void OnStart()
    {
        base.OnStart();
        Tabs.SetListener(UpdateUI).SetTab("head", false);
        OnTap("photoBtn", UIChangeHeadIcon.Show);
        OnTap("useBtn", () => Lord.ChangeAvatar("H" + m_avatar, _ => CloseUI()));
        OnTap("buyBtn", () =>
        {
            // Copied because the player may select another portrait before the reply arrives, and
            // SetLordAvatar has to get the bought one.
            var bought = m_avatar;
            Lord.BuyLordHead(int.Parse(bought, CultureInfo.InvariantCulture), _ =>
            {
                ShowMessage("Maincity_352");
                Lord.SetLordAvatar("H" + bought);
                UpdateUIAfterBuy();
            });
        });
    }

    private static void ShowPortrait(SceneObject view, string avatar, string frame)
    {
        view.GetWidget<Picture>("face").Image = Lord.GetLordHeadName(avatar);
        view.SetSpriteOrHide("frame", ConfigManager.Row("lord_head", frame).GetString("name"));
    }

    /// <summary>
    /// A result of 0 makes UpdateMainArea offer the use button instead of the buy button. Status 1
    /// with a need_item.D of 500 gives 500; another status gives 0, whatever need_item.D holds.
    /// </summary>
    private int GetPrice(string avatar) =>
        _portraitData.SubTree("avatar_list." + avatar) is var offer && offer.GetInt("status") == ForSaleStatus
            ? offer.GetInt("need_item.D")
            : 0;

    private void UpdateMainArea(string avatar, string frame)
    {
        m_avatar = avatar;
        var price = GetPrice(avatar);
        var item = ConfigManager.Row("lord_head", frame).GetString("item");
        ShowPortrait(xSubObject("mainIcon"), avatar, frame);
        // A frame whose row has an item is labelled with that item's name; otherwise the label is
        // the name of the portrait's hero.
        Object.SetTextKey("borderName",
            item.Length > 0 ? "item_name_" + item : ConfigManager.Row("hero", "H" + avatar).GetString("name"));
        SetActive("tip", ShowsFrames);
        SetActive("useBtn", !ShowsFrames && price == 0);
        SetActive("buyBtn", !ShowsFrames && price > 0);
        SetText("cost", $"{price:N0}");
    }
}
