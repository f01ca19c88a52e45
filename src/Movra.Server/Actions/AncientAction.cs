namespace Movra.Server;

/// <summary>The ancient realm's donations, tasks, events and store.</summary>
internal sealed class AncientAction : GameAction
{
    private const int MostAtOnce = 99;

    private Period Run => Player.InEvent(AncientRealm.Event);

    private Honours Honours => new(Turn, Run);

    public void donateView() => Reply.Merge(new Rebuilding(Turn, Run).View(Player));

    public void donate()
    {
        CurrenciesAsItems = true;
        new Rebuilding(Turn, AncientRealm.Inside(Player)).Donate(Player, Form.Number("state"), Form.Id("itemId"));
        donateView();
    }

    public void eventsView() => Reply.Merge(Honours.EventsView(Player));

    public void getEventsReward()
    {
        CurrenciesAsItems = true;
        Honours.ClaimEvent(Player, Form.Id("task_id"));
    }

    public void honorView() => Reply.Merge(Honours.View(Player));

    public void getHonorReward()
    {
        CurrenciesAsItems = true;
        Honours.ClaimTask(Player, Form.Id("task_id"));
    }

    public void storeBuy()
    {
        var (id, count) = (Form.Id("id"), Form.Number("num", 1, MostAtOnce));
        var row = Tables["ancient_store"][id] ?? throw Refusal.Impossible();
        if (Run.Number < row.Int("anc_num"))
            throw new Refusal("ancient_store_item_tip");
        Player.StateIn(Run).CountPurchase("store." + id, count, row.Number("limit"));
        Player.Change(row.Text("cost_item"), -count * row.Number("cost_num"));
        Player.Change(row.Text("item"), count * row.Number("num"));
    }

    public void setTerritoryColor()
    {
        var run = AncientRealm.Inside(Player);
        var place = new Place(Player.Place.Kingdom, Form.Number("x"), Form.Number("y"));
        if (Wonder.AllOf(Turn, place.Kingdom).Find(wonder => wonder.Place == place)?.HolderLord != Player.Id)
            throw new Refusal("chose_color_tips3");
        new Rebuilding(Turn, run).TakeColour(Player.Home.Kingdom, Form.Id("id"));
        // Those who look at the land see it change.
        foreach (var claim in Turn.Cells.Where("kingdom = @0 AND alliance <> 0", place.Kingdom))
            if (Alliance.Find(Turn, claim.Alliance)?.Kingdom == Player.Home.Kingdom)
                Turn.Cells.Touch(claim.Place);
    }
}
