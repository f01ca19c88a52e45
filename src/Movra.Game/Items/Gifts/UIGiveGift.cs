/*
 * Requests the gift list from the item controller at each opening and, when the reply arrives,
 * fills one row per gift or shows the "none" object.
 */
namespace Movra.Game;

/// <summary>
/// Lists the materials for making diamonds that the player has received from friends. A button opens the friend list.
/// </summary>
public class UIGiveGift : XUI
{
    public UIGiveGift() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    public static void Show() => UIMgr.instance.ShowUI("GiveGiftUI");

    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        // Removes rows left from an earlier opening, which would otherwise stay until the reply
        // arrives.
        xWidget<XList>("list").Resize(0);
        GlobalManager.main_actor!.GetZubItemController().DiamondGiftList(ShowGifts);
    }

    protected override void OnStart()
    {
        base.OnStart();
        xButton("FriendsBtn").SetListener(() =>
        {
            CloseUI();
            UIFriendList.Show(null);
        });
    }

    private void ShowGifts(JsonTree reply)
    {
        // The reply comes through a callback, so the screen may have been closed or destroyed
        // since the request.
        if (this == null || !IsActive())
            return;
        var gifts = reply.GetSubJsonTreeList("gift_list");
        xSubObject("none").SetActive(gifts.Count == 0);
        var list = xWidget<XList>("list");
        list.Resize(gifts.Count);
        foreach (var (index, gift) in gifts.Index())
            list[index].Object.Need<XZubViewBox>().SetItem(gift.GetString("id"), gift.GetInt("num"));
    }
}
