namespace Movra.Game;

// Moving the castle.
public partial class WorldController
{
    private const string NoviceTeleport = "TRANSFER_NOVICE";

    // The target kingdom and the callback of the last requested move. A new request replaces them, because the server
    // doesn't reply to refused moves.
    private (int Kingdom, CsCallbackFunc? Callback) m_requestedMove;

    // The castle's kingdom before the current move. Replies may change "lord.k" before the client has handled the move.
    private int m_castleKingdom;

    /// <summary>Moves the castle to a cell of its kingdom.</summary>
    public void ReqTransfer(int x, int y, string itemId)
    {
        var body = JsonTree.Create("x", x, "y", y, "itemId", itemId);
        if (!TryPayByHallow(body, itemId) && !CanPayFor(itemId))
            return;
        if (!Socket.SendOrder(ZubMsgNo.REQ_MOVE_CITY_FIXED_POS, body))
            return;
        m_requestedMove = default;
        if (itemId == NoviceTeleport)
            PreferenceStore.Current.SetInt($"{Store.GetString("lord.uid")}_use_{NoviceTeleport}_{PlayerInfo.gid}", 1);
    }

    /// <summary>Moves the castle to a random position, for an item or its price.</summary>
    /// <param name="cb">Called with the castle's new position before anything else changes.</param>
    public void ReqRandomTransfer(string itemId, CsCallbackFunc? cb)
    {
        if (CanPayFor(itemId)
            && Socket.SendOrder(ZubMsgNo.REQ_MOVE_CITY_RAND_POS, JsonTree.Create("itemId", itemId)))
            m_requestedMove = (PlayerInfo.k_lord, cb);
    }

    public void ReqImmigration(int kid, int x, int y, string itemId, CsCallbackFunc? cb)
    {
        var body = JsonTree.Create("x", x, "y", y, "itemId", itemId, "k", kid);
        if (!Socket.SendOrder(ZubMsgNo.REQ_MOVE_CITY_FIXED_POS_K, body))
            return;
        m_requestedMove = (kid, e =>
        {
            Object.GetCrossWarController().SetPreKid(kid);
            cb?.Invoke(e);
        });
    }

    /// <summary>Requests the conditions for moving the castle to a kingdom.</summary>
    public void ReqChangeKidRuleInfo(int kid, UIEventCallback? cb) =>
        Request("WorldwarAction.changeKidRuleInfo", JsonTree.Create("kid", kid), rules =>
        {
            Store.UpdatePropertySet(new JsonTree { ["ChangeKidRuleInfo"] = rules });
            cb?.Invoke(rules);
        });

    /// <summary>Reloads all data of the player.</summary>
    public void ReqCombienAction(UIEventCallback? cb) => Request("CombienAction.run", [], reply =>
    {
        Store.UpdatePropertySet(reply);
        cb?.Invoke(reply);
    });

    private bool CanPayFor(string itemId) => Object.GetZubItemController().GetItemCount(itemId) > 0
        || Shortage.CheckAffordable("D", Object.GetZubCityController().ItemIdGetItemSell(itemId), "msg_code_2");

    private void InvokeMoveCallback(XEvent e)
    {
        var (kingdom, callback) = m_requestedMove;
        m_requestedMove = default;
        if (e.ps.GetInt("mapCellData.k") == kingdom)
            callback?.Invoke(e);
    }

    private void OnCastleMoved(XEvent e)
    {
        if (e.ps.GetSubJsonTree("mapCellData") is { } cell)
            MoveCastle(cell, PlayerInfo.k_lord);
    }

    private void MoveCastle(JsonTree destination, int oldKingdom)
    {
        var (k, x, y) = destination.GetPosition();
        var (crossWar, wasInAncient) = (Object.GetCrossWarController(), GlobalManager.SELF_IN_ANCIENT);
        Store.UpdatePropertySet(new JsonTree { ["x"] = x, ["y"] = y, ["lord.x"] = x, ["lord.y"] = y });
        if (k == oldKingdom)
        {
            if (k == PlayerInfo.k)
                NotifyMap(nameof(UIWorldMap.OnScrollTo), JsonTree.Create("x", x, "y", y));
            SetAncientAndKingdomPos(k, x, y);
        }
        else
        {
            Store.SetInt("lord.k", k);
            WonderList = [];
            PlayerInfo.k = k;
            crossWar.UpdateCrossWarState(crossWar.isCrossWarTime());
            Object.GetUnionController().ReloadBuildings();
        }
        if (!crossWar.isCrossWarTime())
            crossWar.RequestCrossWarInfo(null);

        ResetIsland();
        if (GlobalManager.IS_NEW_MAP && PlayerInfo.gid != "")
            CheckCastleInTerritoryArea(null);
        var kingdomsAtWar = crossWar.GetCrossWarKingdomList();
        if (wasInAncient == GlobalManager.SELF_IN_ANCIENT
            && (k == oldKingdom || !kingdomsAtWar.Contains(oldKingdom) || !kingdomsAtWar.Contains(k)))
            return;
        if (Screens.FindUI("MiniWorldUI")?.GetComponent<XUI>() is { } overview)
            Screens.DestoryUI(overview);
        // The map is reopened only over the city, because the player couldn't return from the map to a battle or a
        // photo.
        if (GlobalManager.is_csm_city)
            UICloudLoading.Show(true, static _ => UIWorldMap.Show(null));
    }
}
