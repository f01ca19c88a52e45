using System.Text.Json.Nodes;

namespace Movra.Server;

// The price of his freedom, in gold.
internal sealed partial record Prisoner
{
    private const string Gold = "G";

    private long Ransom => Record.Number("ransom");

    /// <param name="ransom">0 for none.</param>
    public void AskRansom(Player captor, long ransom)
    {
        Record["ransom"] = ransom;
        if (Player.IsSeeded)
        {
            Habits.Soon(Player.Turn, nameof(SeededLordPays), Player.Id);
        }
        else if (ransom > 0 && ransom <= Math.Min(Record.Number("reward"), Player.Owned(Gold)))
        {
            PayRansom();
            Hear("report_ransomed", captor);
        }
        else if (ransom > 0)
        {
            Reports.Send(Player.Turn, Player.Id, "report_ransom", captor.Place, captor.Name, more: [ransom]);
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
            throw new Refusal(Impossible);
        Record["reward"] = reward <= Player.Owned(Gold) ? reward : throw new Refusal("msg_code_1412");
        if (Captor is not { } captor)
            return reward;
        if (Ransom > 0 && Ransom <= reward)
        {
            PayRansom();
            TellFate();
            Hear("report_ransomed", captor);
            return 0;
        }
        new Prison(captor).Tell();
        if (reward > 0)
            Reports.Send(Player.Turn, captor.Id, "report_offer", Player.Place, Player.Name, more: [reward]);
        return reward;
    }

    public void PayRansom()
    {
        var ransom = Ransom;
        if (!IsHeld || ransom < 1 || Captor is not { } captor)
            throw new Refusal(Impossible);
        Player.Change(Gold, -ransom);
        Free();
        captor.Award("letter_ransom", new JsonObject { [Gold] = ransom }, Player.Name);
        new Prison(captor).Count();
    }

    /// <summary>He wants a tenth of a player's gold.</summary>
    [Due]
    internal static void SeededLordAsks(Turn turn, string id)
    {
        var held = new Prisoner(turn.PlayerOf(Player.IdOf(id)));
        if (!held.IsHeld || held.Captor is not { IsSeeded: true } captor)
            return;
        held.AskRansom(captor, held.Player.Owned(Gold) / 10);
        held.TellFate();
    }

    /// <summary>When it takes no more than half of his gold.</summary>
    [Due]
    private static void SeededLordPays(Turn turn, string id)
    {
        var held = new Prisoner(turn.PlayerOf(Player.IdOf(id)));
        if (held.IsHeld && held.Ransom > 0 && held.Ransom <= held.Player.Owned(Gold) / 2)
            held.PayRansom();
    }
}
