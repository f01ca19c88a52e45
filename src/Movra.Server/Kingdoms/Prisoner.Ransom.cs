using System.Text.Json.Nodes;

namespace Movra.Server;

// The ransom for a prisoner, in gold.
internal sealed partial record Prisoner
{
    private const string Gold = "G";

    private long Ransom => Record.Long("ransom");

    /// <summary>
    /// Sets the ransom. A player who has already offered enough pays it at once. An NPC decides a little later.
    /// </summary>
    /// <param name="ransom">The amount that the captor demands, or 0 for none.</param>
    public void DemandRansom(Player captor, long ransom)
    {
        Record["ransom"] = ransom;
        if (Player.IsNpc)
        {
            NpcActivities.ScheduleReaction(Player.Tx, nameof(SeededLordPays), Player.Id);
        }
        else if (ransom > 0 && ransom <= Math.Min(Record.Long("reward"), Player.GetOwnedAmount(Gold)))
        {
            PayRansom();
            SendReport("report_ransomed", captor);
        }
        else if (ransom > 0)
        {
            Reports.Send(Player.Tx, Player.Id, "report_ransom", captor.Place, captor.Name, numbers: [ransom]);
        }
    }

    /// <summary>
    /// Offers the captor gold for the prisoner's release. Refuses an offer of more than the player owns. If the offer
    /// covers the ransom, the ransom is paid at once. Otherwise the captor can accept the offer by demanding at most
    /// the same amount.
    /// </summary>
    /// <returns>The current offer; 0 if the ransom has been paid.</returns>
    public long OfferRansom(long offer)
    {
        if (!IsHeld || offer < 0)
            throw new RefusalException(ImpossibleCode);
        Record["reward"] = offer <= Player.GetOwnedAmount(Gold) ? offer : throw new RefusalException("msg_code_1412");
        if (Captor is not { } captor)
            return offer;
        if (Ransom > 0 && Ransom <= offer)
        {
            PayRansom();
            PushState();
            SendReport("report_ransomed", captor);
            return 0;
        }
        new Prison(captor).PushCount();
        if (offer > 0)
            Reports.Send(Player.Tx, captor.Id, "report_offer", Player.Place, Player.Name, numbers: [offer]);
        return offer;
    }

    public void PayRansom()
    {
        var ransom = Ransom;
        if (!IsHeld || ransom < 1 || Captor is not { } captor)
            throw new RefusalException(ImpossibleCode);
        Player.ChangeGoods(Gold, -ransom);
        ReturnToNormal();
        captor.Award("letter_ransom", new JsonObject { [Gold] = ransom }, Player.Name);
        new Prison(captor).UpdateCount();
    }

    /// <summary>Demands a ransom on behalf of an NPC captor: a tenth of the prisoner's gold.</summary>
    [Scheduled]
    internal static void SeededLordAsks(Transaction tx, string id)
    {
        var prisoner = new Prisoner(tx.GetPlayer(Player.IdOf(id)));
        if (!prisoner.IsHeld || prisoner.Captor is not { IsNpc: true } captor)
            return;
        prisoner.DemandRansom(captor, prisoner.Player.GetOwnedAmount(Gold) / 10);
        prisoner.PushState();
    }

    /// <summary>Pays an imprisoned NPC's ransom, or offers half of his gold if the ransom is higher.</summary>
    [Scheduled]
    private static void SeededLordPays(Transaction tx, string id)
    {
        var prisoner = new Prisoner(tx.GetPlayer(Player.IdOf(id)));
        if (prisoner.IsHeld && prisoner.Ransom > 0)
            prisoner.OfferRansom(prisoner.Player.GetOwnedAmount(Gold) / 2);
    }
}
