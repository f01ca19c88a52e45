namespace Movra.Game;

/// <summary>Lists the player's friends, with buttons for daily gifts.</summary>
public class UIFriendList : FriendScreen
{
    public static void Show(string? tab_name)
    {
        if (Friends.IsUnlock)
            Friends.GetFriendList(static _ => Open("FriendListUI"));
        else
            ShowMessage(Player.Need<FeatureController>().GetUnlockTip("FRIEND"));
    }

    protected override void OnStart()
    {
        base.OnStart();
        OnTap("MgrBtn", static () => UIFriendMgr.Show(UIFriendMgr.s_ADD_FIREND));
        OnTap("SendAndGetBtn", static () => Friends.GetAndSendGift(null, true));
        OnTap("InfoBtn", static () => UIRule.Show(RULE_TYPE.FRIEND, "", "word_ruleDescription"));
        RedPoints.SetEventListener("MORE.friend", this, _ => DrawRedPoints());
        RedrawOn(Draw, "friendList", BagPath);
    }

    protected override void Draw()
    {
        DrawRedPoints();
        SetText("friendPoint", Friends.HasFriendPointCount);
        SetText("firendCount", $"{Text("word_FriendNum")} {Friends.FriendCount}/{Friends.MaxFriendCount}");
        SetText("dayCount",
            NameValue("word_giftD_num", $"({Friends.CurSendFriendPointCount}/{Friends.MaxSendFriendPointCount})"));
        SetActive("Tip", Friends.FriendCount == 0);
        List("xList").Refill(Friends.FriendList, DrawFriend);
    }

    private void DrawRedPoints()
    {
        var hasGifts = RedPoints.IsNeedHandle(FriendController.EVENT_Friend_Onekey);
        xSubObject("MgrBtn").SetActive("point", RedPoints.IsNeedHandle(FriendController.EVENT_Friend_ApplyList));
        xSubObject("SendAndGetBtn").SetActive("point", hasGifts);
        xButton("SendAndGetBtn").SetEnabled(hasGifts);
    }

    private void DrawFriend(SceneObject row, JsonTree friend)
    {
        DrawLord(row, friend);
        row.GetWidget<XAge>("online").SetTextSource(() =>
            friend.GetInt("online") == 1
            ? Text("word_online") : UnionTexts.FormatAge(friend.GetInt("last_login_time")));
        row.SetActive("getBtn", friend.GetInt("canGet") is 0 or 1);
        DrawGiftButton("sendBtn", "canSend", "Aixin_zengsongchenggong", Friends.SendFriendGift);
        DrawGiftButton("getBtn", "canGet", "Aixin_lingquchenggong", Friends.GetFriendGift);

        void DrawGiftButton(string name, string flag, string sprite, Action<string, UIEventCallback?, bool> request)
        {
            var button = row.Need(name);
            var isAvailable = friend.GetInt(flag) == 1;
            button.GetWidget<Sprite>("icon").SetSpriteName(isAvailable ? sprite : "Aixin_yizengsong");
            button.GetComponent<Widget>().SetGrey(!isAvailable);
            button.SetListener(() =>
            {
                if (isAvailable)
                    request(friend.GetString("uidk"), null, true);
            });
        }
    }
}
