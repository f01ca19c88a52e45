using static Movra.Game.MARCH_TP;

namespace Movra.Game;

/// <summary>The panel of a lord's castle on the map, with all actions that concern the castle or its lord.</summary>
public class UIPlayerCastle() : TilePanel(MAP_TP.CITY)
{
    private const int King = 1;

    private JsonTree Owner => data.GetSubJsonTree("mapCityDetail") ?? JsonTree.Empty;

    private string Uid => Owner.GetString("uid");

    private static bool IsAtCrossWar => Player.GetCrossWarController().IsJoinCrossWar(false);

    public static void Show(JsonTree data) => MapPanels.ShowAt("PlayerCastleUI", data);

    /// <summary>Whether the castle's owner came to the ancient realm from the same kingdom as the player.</summary>
    public bool CheckIsSameKingdom() =>
        Owner.GetInt("ancientPrePosKid") is > 0 and var origin && origin == World.GetSourceKidInAncient();

    protected override void OnStart()
    {
        base.OnStart();
        Listen(ZubUnionController.UnionChanged, RequestDetail);
        RedrawOn(RequestDetail, "lord.titleId");
        CloseOnTap("GotoCastleBtn", static () => UIMain.ReturnToCity());
        OnTap("AutographBtn", EditSignature);
        foreach (var button in (string[])["PlayerInfoBtn", "LongPlayerInfoBtn"])
            CloseOnTap(button, () => UIViewLordInfo.Show(Uid));
        CloseOnTap("GiveRewardsBtn", () => UIKingdomReward.Show(k, true, Uid));
        CloseOnTap("GiveTitleBtn", () => UIKingdomTitle.Show(k, true, Uid));
        OnTap("JailBtn", () => SetActive("jail", !xSubObject("jail").ActiveSelf));
        OnTap("jailBtn", () => UIJailList.Show(Owner.GetSubJsonTreeList("jailList")));
        BindAlliance();
        BindMarches();
    }

    protected override void Draw()
    {
        SetActive("jail", false);
        base.Draw();
    }

    protected override void Fill()
    {
        if (Cell is not { } cell)
        {
            Log.Error("error UIPlayerCastle 1038");
            GlobalManager.LogException(new InvalidOperationException("click castle no exist"));
            CloseUI();
            return;
        }
        var (kingdom, title, allianceTitle) =
            (Owner.GetInt("kid"), Owner.GetInt("titleStr"), Owner.GetInt("unionTitle"));
        ShowLord(Owner, $"#{kingdom}{OriginText(Owner.GetInt("ancientPrePosKid"))}",
            kingdom == PlayerInfo.k_lord ? "" : $"#{kingdom}");
        ShowBadge("TitleIcon", title == 0 ? null : $"kingdom_title_{title}", () => TitleTip(title));
        ShowBadge("union_title_icon", allianceTitle < 1 ? null : $"union_title_{allianceTitle}",
            () => ZubUnionController.GetUnionTitleNameAndBuffDes(allianceTitle));
        ShowTile(WorldController.GetCastleTileID(cell.GetInt("lv")));
        SetActive("JailBtn", Owner.ContainsKey("jailList"));
        SetText("money", Owner.GetSubJsonTreeList("jailList").Sum(prisoner => prisoner.GetInt64("v")));
        ShowButtons(isRuledByPlayer: kingdom == PlayerInfo.k_lord && Lord.titleID == King && !IsAtCrossWar
            && cell.GetString("info.crossKid") == "" && (!GlobalManager.IS_ANCIENT || CheckIsSameKingdom()));
    }

    private void ShowButtons(bool isRuledByPlayer)
    {
        var isOwn = Uid == Lord.uidk;
        var ownerAlliance = Owner.GetString("gid");
        var isAlly = !isOwn && !IsAbroad && ownerAlliance != "" && ownerAlliance == Union.gid;
        ActivateOnly("FuncBtns", isOwn ? []
            : IsAbroad ? ["LongPlayerInfoBtn"]
            : isAlly ? ["PlayerInfoBtn", "GarrisonBtn", "TransportResBtn", "SupportBtn"]
            : (string[])["PlayerInfoBtn", "MassAttachBtn", "ScoutBtn", "AttachBtn"]);
        SetActive("FuncBtns", !isOwn);
        var mayInvite = ConfigManager.GetConfig("kelda_clan_power")
            ?.GetInt("5." + ZubUnionController.GetClanSalary(Union.status)) == 1;
        string[] shown = isOwn ? ["GotoCastleBtn", "AutographBtn"]
            : isAlly ? ["RankAdjustmentBtn", "KickOutUnionBtn"]
            : Union.gid == "" && ownerAlliance != "" && IsUnlocked("UNION") ? ["ReqJoinUnionBtn"]
            : Union.gid != "" && ownerAlliance == "" && mayInvite ? ["InviteJoinUnionBtn"]
            : [];
        ActivateOnly("BtnInfo", shown);
        SetActive("BtnInfo", shown.Length > 0);
        SetActive("KingBtns", isRuledByPlayer && !isOwn);
        xButton("ReqJoinUnionBtn").Enabled = xButton("InviteJoinUnionBtn").Enabled = k == PlayerInfo.k_lord;
    }

    private string TitleTip(int title)
    {
        var tip = Text($"kingdom_title_{title}") + "\n" + TitleController.GetTitleEffectDes(title);
        if (Owner.GetInt("titleGrantTime") is > 0 and var granted)
            tip += "\n" + NameValue("word_PromoteTime", TimeMgr.instance.GetServerDateString(granted, "yyyy-MM-dd"));
        if (Owner.GetString("titleGrantName") is { Length: > 0 } granter)
            tip += "\n" + NameValue("word_PromoteMan", WithAllianceTag(Owner.GetString("titleGrantGroup"), granter));
        return tip;
    }

    private void EditSignature()
    {
        if (!Check(Lord.vip_level >= Rules.GetInt("sign_unlock"),
            Text("VIP_unlocked_lv", Rules.GetInt("sign_unlock"))))
            return;
        UIStrongestUnionChangeName.Show("autograph", "",
            JsonTree.Create("signature", Cell?.GetString("info.signature") ?? ""));
        CloseUI();
    }

    private void BindAlliance()
    {
        OnTap("ReqJoinUnionBtn", () =>
        {
            if (CheckMembershipAllowed())
                Union.JoinUnion(Owner.GetString("gid"), (JsonTree _) =>
                {
                    ShowMessage(Union.JoinMessageKey);
                    CloseUI();
                    UIStrongestUnion.Show();
                });
        });
        OnTap("InviteJoinUnionBtn", () =>
        {
            if (CheckMembershipAllowed())
                Union.InviteJoinUnion(Uid, _ => CloseUI());
        });
        OnTap("RankAdjustmentBtn", () => OpenRankAdjustment(Owner.GetString("name"), Uid, Owner.GetInt("guildOrder")));
        OnTap("KickOutUnionBtn",
            () => Union.DoKick(Uid, Owner.GetInt("guildOrder"), 0, Owner.GetInt("unionTitle"), () =>
            {
                CloseUI();
                ShowMessage("guild_removeFinish", true);
            }));

        static bool CheckMembershipAllowed() =>
            Check(!GlobalManager.IS_ANCIENT && !IsAtCrossWar, "msg_unable_invite_join");
    }

    private void BindMarches()
    {
        OnMarchTap("TransportResBtn", MARCH_TP_TRANSPORT, () =>
        {
            ChooseResources(CellPosition, data);
            CloseUI();
        });
        OnMarchTap("ScoutBtn", MARCH_TP_SCOUT, () => ConfirmWar(Scout));
        OnMarchTap("GarrisonBtn", MARCH_TP_GARRISON, () => UIWarFever.Check(k, x, y, () =>
        {
            var position = CellPosition;
            CloseUI();
            UISelectArmyToMarch.ShowGarrison(position, formation => SendMarch(position, MARCH_TP_GARRISON, formation));
        }, MARCH_TP_GARRISON));
        OnMarchTap("SupportBtn", MARCH_TP_HELP, () =>
        {
            if (World.CheckCanMarch(x, y, MARCH_TP_HELP))
                UIWorldSupportAlly.Show(data, CloseUI);
        });
        OnAttackTap("MassAttachBtn", MARCH_TP_MASS_PUBLISH, () =>
        {
            if (CheckCanRally())
                ConfirmShieldLoss(Rally);
        });
        OnAttackTap("AttachBtn", MARCH_TP_ATK_PLAYER,
            () => ConfirmShieldLoss(() => ChooseArmy(MARCH_TP_ATK_PLAYER, MARCH_TP_ATK_PLAYER)));

        void OnAttackTap(string button, MARCH_TP type, StdCallbackFunc sendArmy) => OnMarchTap(button, type, () =>
        {
            if (World.CanAttackPlayer(k, x, y, Owner.GetString("gid"), true) != 1)
                UIWarFever.Check(k, x, y, sendArmy, type);
        });
    }
}
