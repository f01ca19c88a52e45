namespace Movra.Game;

// The event of the ancient realm: its times, the position of the player's castle, and the castle's moves there and
// back.
public partial class WorldController
{
    private const int AncientCastleLevel = 20;

    public JsonTree? GetAncientData() => Store.GetSubJsonTree("ancientView");

    /// <summary>
    /// Returns the starting area of each kingdom that takes part. The keys are the kingdoms' numbers.
    /// </summary>
    public JsonTree? GetAncientKingdomKids()
    {
        var kids = Store.GetSubJsonTree("ancientView.kids");
        if (kids is null)
            Log.Error("error GetAncientKingdomKids");
        return kids;
    }

    public int GetAncientKingdomId() => Store.GetInt("ancientView.ancient_kid");

    public int GetAncientStartTime() => Store.GetInt("ancientView.start_time");

    public int GetAncientEndTime() => Store.GetInt("ancientView.end_time");

    public int GetAncientRankStartTime() => Store.GetInt("ancientView.rank_start_time");

    public int GetAncientRankEndTime() => Store.GetInt("ancientView.rank_end_time");

    public int GetAncientAreaNo() => Store.GetInt("ancientView.ancient_area_no");

    /// <summary>Returns the kingdom from which the player takes part.</summary>
    public int GetSourceKidInAncient() => Store.GetInt("ancientView.kid");

    /// <summary>Returns the player's own kingdom, even while his castle stands in another one.</summary>
    public int GetHomeKid() => GlobalManager.SELF_IN_ANCIENT ? GetSourceKidInAncient()
        : Object.GetCrossWarController() is var war && war.IsJoinCrossWar(false) ? war.GetPreKid()
        : PlayerInfo.k_lord;

    public int GetAncientUnifiedColorId() => Store.GetInt("ancientView.colorId");

    public bool IsOpenAncient() =>
        GetAncientKingdomId() > 0 && GetAncientStartTime() < Now && Now < GetAncientEndTime();

    public bool IsAncientPreparationPeriod() => GetAncientKingdomId() > 0 && Now < GetAncientStartTime();

    public bool IsInAncientKingdom() => GetAncientKingdomId() > 0 && GetAncientKingdomId() == PlayerInfo.k_lord;

    public CAAS GetCurAncientActivityState() =>
        Store.GetInt("ancientView.ancient_cur_pos.k", -1) == PlayerInfo.k_lord ? CAAS.IN_ANCIENT
        : Store.GetInt("ancientView.ancient_pre_pos.k", -1) == PlayerInfo.k_lord ? CAAS.IN_KINGDOM
        : CAAS.NO_JOIN;

    /// <summary>Updates whether the player looks at the ancient realm, and whether his castle stands in it.</summary>
    public void UpdateAncientState()
    {
        var realmId = GetAncientKingdomId();
        GlobalManager.SELF_IN_ANCIENT = realmId > 0 && realmId == Store.GetInt("lord.k");
        GlobalManager.IS_ANCIENT = realmId > 0 && realmId == Store.GetInt("k");
        ChangeAncientWorldOrNormalWorld(GlobalManager.IS_ANCIENT);
        UpdateAncientRed();
        Object.GetZubActivityController().CheckGrowthPlanRedPoint();
    }

    /// <summary>Sets the names of the ancient realm's map files, or clears them.</summary>
    public static void ChangeAncientWorldOrNormalWorld(bool toAncient) =>
        (GlobalManager.MAP_ID_ANCIENT, GlobalManager.MAP_BINARY_ANCIENT) = toAncient
            ? ("ancient_map", "ancientmapBinary")
            : ("", "");

    /// <summary>
    /// Stores the castle's new position, either as its position in the ancient realm or as its position in the kingdom.
    /// </summary>
    public void SetAncientAndKingdomPos(int k, int x, int y)
    {
        if (GetCurAncientActivityState() is not CAAS.NO_JOIN and var side)
            Store.SetSubJsonTree(
                side == CAAS.IN_ANCIENT ? "ancientView.ancient_cur_pos" : "ancientView.ancient_pre_pos",
                MapRecords.CreatePosition(k, x, y), false);
    }

    /// <summary>
    /// Returns 0 if the castle may move to the ancient realm. Otherwise, returns what prevents the move: 1 the castle's
    /// level, 2 the alliance, 3 the castle's island, 4 marches.
    /// </summary>
    public int CheckCanMoveToAncient(bool showTip)
    {
        var code = Object.GetZubCityController().castleLevel < AncientCastleLevel ? Refuse(1, "castle_enter_ancient")
            : PlayerInfo.gid != "" && Store.GetInt("group.s_id") != PlayerInfo.k_lord
            ? Refuse(2, "member_enter_ancient2")
            : 0;
        return MapMgr.instance.InMiracleIslandsArea(Store.GetInt("x"), Store.GetInt("y"))
            ? Refuse(3, "island_to_ancient")
            : Math.Max(code, CanReturnOldKingdom(showTip));

        int Refuse(int refusal, string message) => Check(message, showTip) ? 0 : refusal;
    }

    /// <summary>Returns 0 if the castle may leave the ancient realm, or 4 if marches are out.</summary>
    public int CanReturnOldKingdom(bool showTip) =>
        Check(marchQueueList.Count > 0 ? "holycity_49" : null, showTip) ? 0 : 4;

    public void MoveToAncient(int k)
    {
        if (k < 1)
            Log.Error($"error MoveToAncient k is {k}");
        Send(ZubMsgNo.REQ_MOVE_IN_ANCIENT, JsonTree.Create("k", k));
    }

    public void MoveOutAncient() => Send(ZubMsgNo.REQ_MOVE_OUT_ANCIENT, []);

    /// <summary>Moves the castle between its positions in the kingdom and in the ancient realm.</summary>
    public void SwitchKingdomAndAncientPos(int targetKid, UIEventCallback? cb) =>
        Request("WorldwarAction.switchKingdomAndAncientPos", JsonTree.Create("kid", targetKid), reply =>
        {
            if (reply.GetPosition() is ( > 0 and var k, var x, var y))
            {
                foreach (var (path, value) in (ReadOnlySpan<(string, int)>)[("lord.k", k), ("lord.x", x),
                    ("lord.y", y)])
                    Store.SetInt(path, value, false);
                m_castleKingdom = k;
                Store.UpdatePropertySet(MapRecords.CreatePosition(k, x, y));
            }
            else
            {
                Log.Error($"error pos SwitchKingdomAndAncientPos {targetKid}");
            }
            UpdateAncientState();
            cb?.Invoke(reply);
        });

    public void SetTerritoryColor(int k, int x, int y, string colorId, XUIEventCallback? cb) =>
        Request("AncientAction.setTerritoryColor", JsonTree.Create("k", k, "x", x, "y", y, "id", colorId), reply =>
        {
            GetAncientData()?.SetString("colorId", colorId);
            cb?.Callback(reply);
        });

    private void OnACK_MOVE_IN_ANCIENT(XEvent e)
    {
        StorePosition("ancientPrePos", "ancient_pre_pos");
        StorePosition("ancientCurPos", "ancient_cur_pos");

        void StorePosition(string field, string key)
        {
            if (e.ps.GetInt(field + ".k") != 0)
                GetAncientData()?[key] = e.ps.GetSubJsonTree(field);
            else
                GetAncientData()?.Remove(key);
        }
    }
}
