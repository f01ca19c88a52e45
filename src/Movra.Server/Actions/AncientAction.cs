namespace Movra.Server;

/// <summary>Handles the ancient realm's donations, tasks, events, store and land colours.</summary>
internal sealed class AncientAction : GameAction
{
    private const int MaxItemsPerPurchase = 99;

    private Period Period => Player.RequirePeriod(AncientRealm.Event);

    private Honours Honours => new(Tx, Period);

    public void donateView() => Reply.Merge(new Rebuilding(Tx, Period).View(Player));

    public void donate()
    {
        ListsCurrenciesAsItems = true;
        new Rebuilding(Tx, AncientRealm.RequireInside(Player)).Donate(Player, Form.Int("state"), Form.Id("itemId"));
        donateView();
    }

    public void eventsView() => Reply.Merge(Honours.EventsView(Player));

    /// <summary>Claims the reward of an event.</summary>
    public void getEventsReward()
    {
        ListsCurrenciesAsItems = true;
        Honours.ClaimEvent(Player, Form.Id("task_id"));
    }

    public void honorView() => Reply.Merge(Honours.View(Player));

    /// <summary>Claims the reward of a task.</summary>
    public void getHonorReward()
    {
        ListsCurrenciesAsItems = true;
        Honours.ClaimTask(Player, Form.Id("task_id"));
    }

    public void storeBuy()
    {
        var (id, count) = (Form.Id("id"), Form.Int("num", 1, MaxItemsPerPurchase));
        var row = Tables["ancient_store"][id] ?? throw RefusalException.Impossible();
        if (Period.Number < row.Int("anc_num"))
            throw new RefusalException("ancient_store_item_tip");
        Player.StateIn(Period).CountPurchase("store." + id, count, row.Long("limit"));
        Player.ChangeGoods(row.Text("cost_item"), -count * row.Long("cost_num"));
        Player.ChangeGoods(row.Text("item"), count * row.Long("num"));
    }

    public void setTerritoryColor()
    {
        var period = AncientRealm.RequireInside(Player);
        var position = new Place(Player.Place.Kingdom, Form.Int("x"), Form.Int("y"));
        if (Wonder.AllOf(Tx, position.Kingdom).Find(wonder => wonder.Place == position)?.LeaderId != Player.Id)
            throw new RefusalException("chose_color_tips3");
        new Rebuilding(Tx, period).ChooseColour(Player.Home.Kingdom, Form.Id("id"));
        // Marks the land in the ancient realm that alliances of the player's kingdom hold as changed, so that clients
        // show its new colour.
        foreach (var cell in Tx.Cells.Where("kingdom = @0 AND alliance <> 0", position.Kingdom))
            if (Alliance.Find(Tx, cell.AllianceId)?.Kingdom == Player.Home.Kingdom)
                Tx.Cells.MarkChanged(cell.Place);
        foreach (var lord in Tx.Services.Sockets.ConnectedPlayerIds.ToList())
            Herald.PushNews(Tx.GetPlayer(lord));
    }
}
