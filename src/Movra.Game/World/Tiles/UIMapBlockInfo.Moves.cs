namespace Movra.Game;

// Moving the player's castle to the cell.
public partial class UIMapBlockInfo
{
    private const string NoviceItem = "TRANSFER_NOVICE", DesignatedItem = "TRANSFER_DESIGNATED",
        TempleItem = "TRANSFER_TEMPLE";

    public void Transfer()
    {
        var map = MapMgr.instance;
        if (map.InMiracleIslandsArea(x, y) || map.InMiracleIslandsArea(Store.GetInt("x"), Store.GetInt("y")))
            TempleTransfer(map.InMiracleIslandsArea(x, y));
        else
            NormalTransfer();
    }

    public void TempleTransfer(bool targetInTempleArea) =>
        Transfer(targetInTempleArea && Owns(TempleItem) ? TempleItem : DesignatedItem);

    public void NormalTransfer()
    {
        if (GlobalManager.IS_NEW_MAP && World.closeIsland.Contains(MapMgr.instance.GetIslandId(x, y)))
            World.CheckCanMarch(x, y, MARCH_TP.MARCH_TP_ATK_PLAYER);
        else if (Owns(NoviceItem))
            Transfer(NoviceItem);
        // A hallow's free move replaces only the designated teleport.
        else if (Player.GetHallowrController().CheckCanUseFreeTransfer() is null && World.CheckGirdIsUnion(k, x, y))
            World.CheckCastleInTerritoryArea(reply =>
                Transfer(reply.GetInt("inArea") == 1 ? "TRANSFER_TERRITORY" : DesignatedItem));
        else
            Transfer(DesignatedItem);
    }

    public void Transfer(string itemId)
    {
        var (toX, toY, isProvince) = (x, y, IsProvince);
        var hallows = Player.GetHallowrController();
        UIResetLordGenius.Show(itemId, "", () =>
        {
            var isFree = hallows.FreeItemId == itemId;
            if (Check(!(isProvince && Buffs.IsPeaceState()), "msg_peace_forest"))
                ShowConfirm(Text("Maincity_15"), () =>
                {
                    // The player may have lost the hallow that offered the free move while he was being asked.
                    if (Check(!isFree || hallows.FreeItemId == itemId, "offer_changed"))
                        World.ReqTransfer(toX, toY, itemId);
                });
        });
        CloseUI();
    }

    public void Immigration()
    {
        var protectedUntil =
            Store.GetSubJsonTreeList("serverInfo.server")
                .Find(server => server.GetInt("kid") == PlayerInfo.k)?.GetInt("proEndTime");
        if (!Check(Owns(NoviceItem) || !(protectedUntil >= Now), "Maincity_316")
            || !Check(!Buffs.IsWarFeverState(), "WarCraze_tips1"))
            return;
        foreach (var lord in GlobalManager.IS_NEW_MAP ? [] : Store.GetSubJsonTreeList("serverInfo.user_server"))
        {
            var (birthKingdom, currentKingdom) = (lord.GetInt("bornKid"), lord.GetInt("curKid"));
            var errorText = birthKingdom == currentKingdom ? null
                : birthKingdom == PlayerInfo.k && currentKingdom != PlayerInfo.k_lord ? Text("Maincity_308")
                : currentKingdom == PlayerInfo.k ? Text("Maincity_313", birthKingdom)
                : null;
            if (errorText == null)
                continue;
            ShowMessage(errorText, true);
            return;
        }
        UIImmigration.Show(
            JsonTree.Create("itemId", Owns(NoviceItem) ? NoviceItem : "TRANSFER_IMMIGRANT", "k", k, "x", x, "y", y));
    }

    private static bool Owns(string itemId) => Items.GetItemCount(itemId) > 0;

    private void OnTransfer()
    {
        if (IsAbroad)
        {
            if (Check(Now < World.GetAncientStartTime() || Now > World.GetAncientEndTime(), "msg_immigrant_ban2")
                && Check(!Servers.CheckIsCrossWarTime(PlayerInfo.k_lord), "msg_crossbattle_8")
                && Check(!Servers.CheckIsCrossWarTime(k), "crossbattle_tips3"))
            {
                UIMgr.instance.ShowOKCancelCloseMessageBox(Text("notice_immigration_1"), Immigration, null);
                CloseUI();
            }
        }
        else if (!GlobalManager.SELF_IN_ANCIENT || CheckMoveInAncientRealm())
        {
            StartRoutine(Buffs.CheckTip(IsProvince ? () => ConfirmShieldLoss(Transfer, "Maincity_232") : Transfer));
        }
    }

    private bool CheckMoveInAncientRealm()
    {
        if (!MapMgr.instance.InMiracleIslandsArea(x, y))
        {
            var isUnited = World.GetAncientUnifiedColorId() >= 1
                && World.GetGirdTerritoryInfo(k, x, y)?.Owner.gKid == World.GetSourceKidInAncient();
            return Check(isUnited || World.CheckGirdIsUnion(k, x, y), "only_immigrate_ancient");
        }
        var (ruleKey, errorKey) = MapMgr.instance.GetIslandId(x, y) switch
        {
            48 => ("ancient_temple_min", "msg_transmit_01"),
            47 => ("ancient_temple_mid", "msg_transmit_02"),
            _ => ("ancient_temple_max", null),
        };
        var isLevelAllowed = City.castleLevel >= Rules.GetInt(ruleKey + ".min", 1)
            && City.castleLevel <= Rules.GetInt(ruleKey + ".max", int.MaxValue);
        return errorKey == null ? isLevelAllowed : Check(isLevelAllowed, errorKey);
    }
}
