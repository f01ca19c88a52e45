namespace Movra.Game;

/// <summary>Lists what the player can do with another lord, such as help him or invite him to the alliance.</summary>
public class UIWorldPlayerInteract : WorldScreen
{
    private const int King = 1;

    private JsonTree OtherLord => Args.GetSubJsonTree("data.lord_data") ?? JsonTree.Empty;

    private string Uid => OtherLord.GetString("uidk");

    private JsonTree CastlePosition =>
        MapRecords.CreatePosition(OtherLord.GetInt("k"), OtherLord.GetInt("x"), OtherLord.GetInt("y"));

    /// <param name="data">The data of the other lord's profile, with the lord as "lord_data".</param>
    public static void Show(JsonTree data) => Open("WorldPlayerInteractUI", "data", data);

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(ShowFriendship, "friendList");
        RedrawOn(Draw, "lord.titleId", "group.gid");
        CloseOnTap("TransportResBtn", () =>
        {
            var position = CastlePosition;
            if (!World.CheckIsSameKingdom(position, true))
                return;
            var castle = CreateCastleDetails();
            Heroes.ReqHeroMarchList(position, reply =>
            {
                castle["distance"] = reply.GetInt("distance");
                ChooseResources(position, castle);
            });
        });
        CloseOnTap("SupportAlly", () => UIWorldSupportAlly.Show(CastlePosition));
        OnTap("GarrisonBtn", () =>
        {
            if (World.CheckIsSameKingdom(CastlePosition, true))
                UIWarFever.Check(() => UISelectArmyToMarch.ShowGarrison(CastlePosition, formation =>
                {
                    SendMarch(CastlePosition, MARCH_TP.MARCH_TP_GARRISON, formation);
                    CloseUI();
                }));
        });
        OnTap("InviteJoinUnion", () => Union.InviteJoinUnion(Uid, null));
        OnTap("ReqJoinUnion", () => Union.JoinUnion(OtherLord.GetString("gid"), (JsonTree _) =>
        {
            ShowMessage(Union.JoinMessageKey);
            CloseUI();
        }));
        CloseOnTap("ConferringBtn", () => UIKingdomTitle.Show(OtherLord.GetInt("k"), true, Uid));
        CloseOnTap("RewardBtn", () => UIKingdomReward.Show(OtherLord.GetInt("k"), true, Uid));
        OnTap("ProposeBtn", () =>
        {
            if (UIChildProposeAccept.ProposeTo(Uid))
                CloseUI();
        });
        OnTap("RankAdjustmentBtn", () =>
            OpenRankAdjustment(OtherLord.GetString("name"), Uid, OtherLord.GetInt("status")));
        OnTap("KickOutUnionBtn", () =>
            Union.DoKick(Uid, OtherLord.GetInt("status"), 0, OtherLord.GetInt("unionTitle"), () =>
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
        var (hasAlliance, isInOwnKingdom) =
            (OtherLord.GetString("gshortname") != "", OtherLord.GetInt("k") == PlayerInfo.k_lord);
        var homeKingdom = OtherLord.GetInt("ancient_pre_pos_k") is > 0 and var home ? home : OtherLord.GetInt("k");
        var isRuledByPlayer = isInOwnKingdom && homeKingdom == World.GetHomeKid() && Lord.titleID == King;
        SetText("title", Markup.Escape(OtherLord.GetString("name")));
        ActivateOnly("Info", [
            "ShieldingBth",
            .. (string[])((hasAlliance, Union.gid != "") switch
            {
                (false, true) => ["InviteJoinUnion"],
                (true, false) => ["ReqJoinUnion"],
                (true, true) when OtherLord.GetString("gid") == Union.gid =>
                    ["TransportResBtn", "SupportAlly", "GarrisonBtn", "RankAdjustmentBtn", "KickOutUnionBtn"],
                _ => [],
            })]);
        xButton("InviteJoinUnion").Enabled = homeKingdom == World.GetHomeKid();
        SetActive("ConferringBtn", isRuledByPlayer);
        SetActive("RewardBtn", isRuledByPlayer);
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

    /// <summary>Returns the other lord's data in the format of a castle's details.</summary>
    private JsonTree CreateCastleDetails()
    {
        var castle = CastlePosition;
        castle["mapCityDetail"] =
            JsonTree.Create("name", OtherLord.GetString("name"), "head", OtherLord.GetString("head"),
                "guildOrder", OtherLord.GetInt("status"));
        return castle;
    }
}
