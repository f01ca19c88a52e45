using System.Text.Json.Nodes;

namespace Movra.Server;

// The price of his freedom, in gold.
internal sealed partial record Prisoner
{
    private const string Gold = "G";

    private long Ransom => Record.Long("ransom");

    /// <param name="ransom">0 for none.</param>
    public void AskRansom(Player captor, long ransom)
    {
        Record["ransom"] = ransom;
        if (Player.IsNpc)
        {
            NpcActivities.ScheduleReaction(Player.Tx, nameof(SeededLordPays), Player.Id);
        }
        else if (ransom > 0 && ransom <= Math.Min(Record.Long("reward"), Player.Owned(Gold)))
        {
            PayRansom();
            SendLetter("report_ransomed", captor);
        }
        else if (ransom > 0)
        {
            Reports.Send(Player.Tx, Player.Id, "report_ransom", captor.Place, captor.Name, more: [ransom]);
        }
    }

    /// <summary>
    /// Offers no more than there is. The captor takes it by asking for no more, and has done so if he has named a price
    /// that it covers.
    /// </summary>
    /// <returns>What is offered now.</returns>
    public long Offer(long reward)
    {
        if (!IsHeld || reward < 0)
            throw new RefusalException(Impossible);
        Record["reward"] = reward <= Player.Owned(Gold) ? reward : throw new RefusalException("msg_code_1412");
        if (Captor is not { } captor)
            return reward;
        if (Ransom > 0 && Ransom <= reward)
        {
            PayRansom();
            TellFate();
            SendLetter("report_ransomed", captor);
            return 0;
        }
        new Prison(captor).Tell();
        if (reward > 0)
            Reports.Send(Player.Tx, captor.Id, "report_offer", Player.Place, Player.Name, more: [reward]);
        return reward;
    }

    public void PayRansom()
    {
        var ransom = Ransom;
        if (!IsHeld || ransom < 1 || Captor is not { } captor)
            throw new RefusalException(Impossible);
        Player.Change(Gold, -ransom);
        Free();
        captor.Award("letter_ransom", new JsonObject { [Gold] = ransom }, Player.Name);
        new Prison(captor).Count();
    }

    /// <summary>He wants a tenth of a player's gold.</summary>
    [Scheduled]
    internal static void SeededLordAsks(Transaction tx, string id)
    {
        var held = new Prisoner(tx.PlayerOf(Player.IdOf(id)));
        if (!held.IsHeld || held.Captor is not { IsNpc: true } captor)
            return;
        held.AskRansom(captor, held.Player.Owned(Gold) / 10);
        held.TellFate();
    }

    /// <summary>When it takes no more than half of his gold.</summary>
    [Scheduled]
    private static void SeededLordPays(Transaction tx, string id)
    {
        var held = new Prisoner(tx.PlayerOf(Player.IdOf(id)));
        if (held.IsHeld && held.Ransom > 0 && held.Ransom <= held.Player.Owned(Gold) / 2)
            held.PayRansom();
    }
}
