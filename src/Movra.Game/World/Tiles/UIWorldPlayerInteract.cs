namespace Movra.Game;

/// <summary>Lists the actions that concern another lord. Opened from his profile.</summary>
public class UIWorldPlayerInteract : WorldScreen
{
    private const int King = 1;

    private JsonTree Other => Args.GetSubJsonTree("data.lord_data") ?? JsonTree.Empty;

    private string Uid => Other.GetString("uidk");

    private JsonTree Place => MapRecords.CreatePlace(Other.GetInt("k"), Other.GetInt("x"), Other.GetInt("y"));

    /// <param name="data">The data that the profile shows.</param>
    public static void Show(JsonTree data) => Open("WorldPlayerInteractUI", "data", data);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowFriendship, "friendList");
        RedrawOn(Draw, "lord.titleId", "group.gid");
        CloseOnTap("TransportResBtn", () =>
        {
            var place = Place;
            if (!World.CheckIsSameKingdom(place, true))
                return;
            var castle = CreateCastleDetails();
            Heroes.ReqHeroMarchList(place, way =>
            {
                castle["distance"] = way.GetInt("distance");
                SendResources(place, castle);
            });
        });
        CloseOnTap("SupportAlly", () => UIWorldSupportAlly.Show(Place));
        OnTap("GarrisonBtn", () =>
        {
            if (World.CheckIsSameKingdom(Place, true))
                UISelectArmyToMarch.ShowGarrison(Place, formation =>
                {
                    SendMarch(Place, MARCH_TP.MARCH_TP_GARRISON, formation);
                    CloseUI();
                });
        });
        OnTap("InviteJoinUnion", () => Union.InviteJoinUnion(Uid, null));
        OnTap("ReqJoinUnion", () => Union.JoinUnion(Other.GetString("gid"), (JsonTree _) =>
        {
            ShowMessage(Union.JoinNotice);
            CloseUI();
        }));
        CloseOnTap("ConferringBtn", () => UIKingdomTitle.Show(Other.GetInt("k"), true, Uid));
        CloseOnTap("RewardBtn", () => UIKingdomReward.Show(Other.GetInt("k"), true, Uid));
        OnTap("ProposeBtn", () =>
        {
            if (UIChildProposeAccept.ProposeTo(Uid))
                CloseUI();
        });
        OnTap("RankAdjustmentBtn", () => AdjustRank(Other.GetString("name"), Uid, Other.GetInt("status")));
        OnTap("KickOutUnionBtn", () => Union.DoKick(Uid, Other.GetInt("status"), 0, Other.GetInt("unionTitle"), () =>
        {
            CloseUI();
            UIMgr.instance.CloseUI("ViewLordInfoUI");
            ShowMessage("guild_removeFinish", true);
        }));
        OnTap("ShieldingBth", () =>
        {
            if (Lord.IsUidInBlackList(Uid))
                Lord.DelBlackList(Uid, CloseUI, true);
            else
                Lord.AddBlackMem(Uid, CloseUI, true);
        });
    }

    protected override void Draw()
    {
        var (isAllied, isAtHome) = (Other.GetString("gshortname") != "", Other.GetInt("k") == PlayerInfo.k_lord);
        SetText("title", Markup.Escape(Other.GetString("name")));
        ActivateOnly("Info", [
            "ShieldingBth",
            .. (string[])((isAllied, Union.gid != "") switch
            {
                (false, true) => ["InviteJoinUnion"],
                (true, false) => ["ReqJoinUnion"],
                (true, true) when Other.GetString("gid") == Union.gid =>
                    ["TransportResBtn", "SupportAlly", "GarrisonBtn", "RankAdjustmentBtn", "KickOutUnionBtn"],
                _ => [],
            })]);
        xButton("InviteJoinUnion").Enabled = isAtHome;
        SetActive("ConferringBtn", isAtHome && Lord.titleID == King);
        SetActive("RewardBtn", isAtHome && Lord.titleID == King);
        SetActive("ProposeBtn", IsUnlocked("B33") && Uid != Lord.uidk);
        SetText("ShieldingBth/Label", Text(Lord.IsUidInBlackList(Uid) ? "Maincity_266" : "SetUp_tips28"));
        ShowFriendship();
    }

    private void ShowFriendship()
    {
        var friends = Player.Need<FriendController>();
        var state = friends.GetFriendBtnState(Uid);
        var (icon, label) = state switch
        {
            1 => ("haoyou_shanchu", "word_deleteFriend"),
            2 => ("haoyou_shengqing", "Friend_System_applying"),
            _ => ("haoyou_tianjia", "word_applyFriend"),
        };
        SetActive("FriendBth", state != 0);
        SetSprite("FriendBth/icon", icon);
        SetText("FriendBth/Label", Text(label));
        friends.SetFriendBtnListener(state, Uid, xSubObject("FriendBth"), _ => CloseUI(), null, _ => CloseUI());
    }

    /// <summary>Returns the lord's data in the format of his castle's details.</summary>
    private JsonTree CreateCastleDetails()
    {
        var castle = Place;
        castle["mapCityDetail"] =
            JsonTree.Create("name", Other.GetString("name"), "head", Other.GetString("head"),
                "guildOrder", Other.GetInt("status"));
        return castle;
    }
}
