namespace Movra.Game;

// Moving the city.
public partial class WorldController
{
    /// <summary>Moves the city to a random place, for an item or its price.</summary>
    /// <param name="cb">Hears where it stands then.</param>
    public void ReqRandomTransfer(string itemId, CsCallbackFunc? cb)
    {
        var items = Object.GetZubItemController()!;
        if (items.GetItemCount(itemId) < 1 && items.GetAllKindsItemCount("D") < Object.GetZubCityController()!.ItemIdGetItemSell(itemId))
        {
            UIMgr.instance.ShowMessage("msg_code_2");
            return;
        }
        if (cb is not null)
            Object.GetComponent<ZubMsgDispatch>()!.RegisterHandlerOnce(ZubMsgNo.ACK_MOVE_CITY_POS, this, cb);
        Object.GetComponent<ZubSocketController>()!.SendMsg(ZubMsgNo.REQ_MOVE_CITY_RAND_POS, JsonTree.Create("itemId", itemId));
    }

    private void CityMovePosition(XEvent e)
    {
        var (x, y) = (e.ps.GetInt("mapCellData.x"), e.ps.GetInt("mapCellData.y"));
        UIMgr.instance.OnEvent("WorldMapUI", "OnScrollTo", JsonTree.Create("x", x, "y", y));
        Object.GetPropController()!.UpdatePropertySet(new JsonTree { ["x"] = x, ["y"] = y, ["lord.x"] = x, ["lord.y"] = y });
    }
}
