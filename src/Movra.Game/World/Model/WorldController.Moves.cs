namespace Movra.Game;

// Moving the castle.
public partial class WorldController
{
    private const string NoviceTeleport = "TRANSFER_NOVICE";

    // Who asked for a move to another kingdom hears of it first, and may write the new one into the store.
    private int? m_kingdomLeft;

    public void ReqTransfer(int x, int y, string itemId)
    {
        var body = JsonTree.Create("x", x, "y", y, "itemId", itemId);
        if (!PayByHallow(body, itemId) && !CanPayFor(itemId))
            return;
        Send(ZubMsgNo.REQ_MOVE_CITY_FIXED_POS, body);
        if (itemId == NoviceTeleport)
            PreferenceStore.Current.SetInt($"{Store.GetString("lord.uid")}_use_{NoviceTeleport}_{Lord.gid}", 1);
    }

    /// <summary>Moves the castle to a random place, for an item or its price.</summary>
    /// <param name="cb">Hears where it stands then.</param>
    public void ReqRandomTransfer(string itemId, CsCallbackFunc? cb)
    {
        if (CanPayFor(itemId))
            Send(ZubMsgNo.REQ_MOVE_CITY_RAND_POS, JsonTree.Create("itemId", itemId), ZubMsgNo.ACK_MOVE_CITY_POS, cb);
    }

    public void ReqImmigration(int kid, int x, int y, string itemId, CsCallbackFunc? cb)
    {
        m_kingdomLeft = Lord.k_lord;
        Object.GetCrossWarController()!.SetPreKid(kid);
        Send(ZubMsgNo.REQ_MOVE_CITY_FIXED_POS_K, JsonTree.Create("x", x, "y", y, "itemId", itemId, "k", kid),
            ZubMsgNo.ACK_MOVE_CITY_POS, cb);
    }

    public void ReqChangeKidRuleInfo(int kid, UIEventCallback? cb) =>
        Request("WorldwarAction.changeKidRuleInfo", JsonTree.Create("kid", kid), rules =>
        {
            Store.UpdatePropertySet(new JsonTree { ["ChangeKidRuleInfo"] = rules });
            cb?.Invoke(rules);
        });

    /// <summary>Loads all about the player again.</summary>
    public void ReqCombienAction(UIEventCallback? cb) => Request("CombienAction.run", [], reply =>
    {
        Store.UpdatePropertySet(reply);
        cb?.Invoke(reply);
    });

    private bool CanPayFor(string itemId) => Allows(
        Object.GetZubItemController()!.GetItemCount(itemId) > 0
        || Store.GetInt("user_info.score.D") >= Object.GetZubCityController()!.ItemIdGetItemSell(itemId) ? null : "msg_code_2", true);

    private void CityMovePosition(XEvent e)
    {
        if (e.ps.GetSubJsonTree("mapCellData")?.Place() is not var (k, x, y))
            return;
        var (war, before, wasInAncient) = (Object.GetCrossWarController()!, m_kingdomLeft ?? Lord.k_lord, GlobalManager.SELF_IN_ANCIENT);
        m_kingdomLeft = null;
        Store.UpdatePropertySet(new JsonTree { ["x"] = x, ["y"] = y, ["lord.x"] = x, ["lord.y"] = y });
        if (k == before)
        {
            TellMap(nameof(UIWorldMap.OnScrollTo), JsonTree.Create("x", x, "y", y));
            SetAncientAndKingdomPos(k, x, y);
        }
        else
        {
            Store.SetInt("lord.k", k);
            WonderList = [];
            Lord.k = k;
            war.UpdateCrossWarState(war.isCrossWarTime());
        }
        if (!war.isCrossWarTime())
            war.RequestCrossWarInfo(null);

        ResetIsland();
        if (GlobalManager.IS_NEW_MAP && Lord.gid != "")
            CheckCastleInTerritoryArea(null);
        var atWar = war.GetCrossWarKingdomList();
        if (wasInAncient == GlobalManager.SELF_IN_ANCIENT && (k == before || !atWar.Contains(before) || !atWar.Contains(k)))
            return;
        if (Screens.FindUI("MiniWorldUI")?.GetComponent<XUI>() is { } overview)
            Screens.DestoryUI(overview);
        UICloudLoading.Show(true, static _ => UIWorldMap.Show(null));
    }
}
