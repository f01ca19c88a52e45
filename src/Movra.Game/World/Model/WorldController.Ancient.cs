namespace Movra.Game;

// The ancient realm, as far as the map needs it.
public partial class WorldController
{
    public int GetAncientKingdomId() => Store.GetInt("ancientView.ancient_kid");

    public int GetAncientStartTime() => Store.GetInt("ancientView.start_time");

    public int GetAncientEndTime() => Store.GetInt("ancientView.end_time");

    /// <summary>The kingdom from which the player takes part.</summary>
    public int GetSourceKidInAncient() => Store.GetInt("ancientView.kid");

    public int GetAncientUnifiedColorId() => Store.GetInt("ancientView.colorId");

    public bool IsOpenAncient() => GetAncientKingdomId() > 0 && GetAncientStartTime() < Now && Now < GetAncientEndTime();

    public bool IsAncientPreparationPeriod() => GetAncientKingdomId() > 0 && Now < GetAncientStartTime();

    public CAAS GetCurAncientActivityState() =>
        Store.GetInt("ancientView.ancient_cur_pos.k", -1) == Lord.k_lord ? CAAS.IN_ANCIENT
        : Store.GetInt("ancientView.ancient_pre_pos.k", -1) == Lord.k_lord ? CAAS.IN_KINGDOM
        : CAAS.NO_JOIN;

    /// <summary>Finds out whether the player looks at the ancient realm, and whether his castle stands in it.</summary>
    public void UpdateAncientState()
    {
        var realm = GetAncientKingdomId();
        GlobalManager.SELF_IN_ANCIENT = realm > 0 && realm == Store.GetInt("lord.k");
        GlobalManager.IS_ANCIENT = realm > 0 && realm == Store.GetInt("k");
        ChangeAncientWorldOrNormalWorld(GlobalManager.IS_ANCIENT);
    }

    public static void ChangeAncientWorldOrNormalWorld(bool toAncient) =>
        (GlobalManager.MAP_ID_ANCIENT, GlobalManager.MAP_BINARY_ANCIENT) = toAncient ? ("ancient_map", "ancientmapBinary") : ("", "");

    /// <summary>Notes a move of the castle on the side of the event on which it stands.</summary>
    public void SetAncientAndKingdomPos(int k, int x, int y)
    {
        if (GetCurAncientActivityState() is not CAAS.NO_JOIN and var side)
            Store.SetSubJsonTree(
                side == CAAS.IN_ANCIENT ? "ancientView.ancient_cur_pos" : "ancientView.ancient_pre_pos", MapTrees.At(k, x, y), false);
    }

    /// <summary>The login tells how long the ancient realm's events still last; from then on their ends count.</summary>
    public void UpdateBigEventEndTime()
    {
        foreach (var (_, entry) in Store.GetSubJsonTree("ancientView.eventsView").Rows())
            entry["endTime"] = entry.GetInt("last_time") + Now;
    }
}
