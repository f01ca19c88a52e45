using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// Captured lords: what the captor can do with them, and what they can do themselves. Ransoms are gold.
/// </summary>
internal sealed partial class WorldwarAction
{
    private const string Impossible = "msg_impossible_upgrade";
    private const string Gold = "G";

    private Prison Prison => new(Player);

    private Prisoner Captured => new(Player);

    public void prisonView()
    {
        var list = new JsonArray();
        foreach (var prisoner in Prison.Prisoners)
        {
            var entry = prisoner.Record.DeepClone().AsObject();
            foreach (var key in (string[])["uid", "uidk", "name", "lv", "head", "p_head"])
                entry[key] = prisoner.Player.Data.At("lord." + key)?.DeepClone();
            entry["state"] = (int)prisoner.Stage;
            list.Add(entry);
        }
        Player.Data["jail_num"] = list.Count;
        Reply["jailList"] = list;
    }

    /// <summary>Names the price of a prisoner's freedom; 0 for none.</summary>
    public void prisonRansom() => WithPrisoner(prisoner =>
        AskRansom(prisoner, Player,
            Form.Number("num") is >= 0 and var ransom ? ransom : throw new Refusal(Impossible)));

    public void prisonRelease() => WithPrisoner(prisoner => Release(prisoner, Player));

    /// <summary>Executes a prisoner whose wait is over; with free 1 an item ends the wait.</summary>
    public void prisonKill() => WithPrisoner(prisoner =>
    {
        if (prisoner.Stage == JailState.KillWait && Form.Number("free") == 1)
            Player.UseOrBuy("FLASH_KILL", 1);
        else if (prisoner.Stage != JailState.Kill)
            throw TooEarly("msg_code_4", prisoner.Record.Number("eTime"));
        prisoner.Die(Now);
        prisoner.Hear("report_executed", Player);
        AltarFeature.Bless(Player);
    });

    /// <summary>
    /// Offers gold for the player's own lord; no more than there is. The captor takes it by asking for no more, and has
    /// done so if he has named a price that it covers.
    /// </summary>
    public void prisonReward()
    {
        var reward = Form.Number("num");
        if (Player.Lord != LordState.Prison || reward < 0)
            throw new Refusal(Impossible);
        Captured.Record["reward"] = reward <= Player.Owned(Gold) ? reward : throw new Refusal("msg_code_1412");
        Reply["num"] = reward;
        if (Captured.Captor is not { } captor)
            return;
        if (Captured.Record.Number("ransom") is > 0 and var ransom && ransom <= reward)
        {
            PayRansom(Captured);
            Captured.TellFate();
            Captured.Hear("report_ransomed", captor);
            Reply["num"] = 0;
            return;
        }
        new Prison(captor).Tell();
        if (reward > 0)
            Reports.Send(Turn, captor.Id, "report_offer", Player.Place, Player.Name, more: [reward]);
    }

    public void prisonPoison()
    {
        if (Captured.Stage is not (JailState.KillWait or JailState.Kill))
            throw new Refusal(Impossible);
        Player.UseOrBuy("POISON", 1);
        Captured.TakePoison();
    }

    public void prisonGiveRansom() => PayRansom(Captured);

    /// <summary>
    /// Brings a dead lord back: for nothing (free 1) once his time is over, before that for an item or its price.
    /// </summary>
    public void lordRebirth()
    {
        if (Player.Lord != LordState.Died)
            throw new Refusal(Impossible);
        if (Captured.Record.Number("eTime") is var end && end > Now)
            Player.UseOrBuy("REBIRTH", Form.Number("free") == 1 ? throw TooEarly("msg_code_4", end) : 1);
        Captured.Free();
    }

    /// <summary>When it takes no more than half of his gold.</summary>
    [Due]
    private static void SeededLordPays(Turn turn, string id)
    {
        var held = new Prisoner(turn.PlayerOf(Player.IdOf(id)));
        if (held.IsHeld && held.Record.Number("ransom") is > 0 and var ransom && ransom <= held.Player.Owned(Gold) / 2)
            PayRansom(held);
    }

    /// <summary>He wants a tenth of a player's gold.</summary>
    [Due]
    internal static void SeededLordAsks(Turn turn, string id)
    {
        var held = new Prisoner(turn.PlayerOf(Player.IdOf(id)));
        if (!held.IsHeld || held.Captor is not { IsSeeded: true } captor)
            return;
        AskRansom(held, captor, held.Player.Owned(Gold) / 10);
        held.TellFate();
    }

    private static void AskRansom(Prisoner prisoner, Player captor, long ransom)
    {
        prisoner.Record["ransom"] = ransom;
        var lord = prisoner.Player;
        if (lord.IsSeeded)
        {
            Habits.Soon(lord.Turn, nameof(SeededLordPays), lord.Id);
        }
        else if (ransom > 0 && ransom <= Math.Min(prisoner.Record.Number("reward"), lord.Owned(Gold)))
        {
            PayRansom(prisoner);
            prisoner.Hear("report_ransomed", captor);
        }
        else if (ransom > 0)
        {
            Reports.Send(lord.Turn, lord.Id, "report_ransom", captor.Place, captor.Name, more: [ransom]);
        }
    }

    private static void Release(Prisoner prisoner, Player captor)
    {
        prisoner.Free();
        prisoner.Hear("report_released", captor);
    }

    private static void PayRansom(Prisoner prisoner)
    {
        var ransom = prisoner.Record.Number("ransom");
        if (!prisoner.IsHeld || ransom < 1 || prisoner.Captor is not { } captor)
            throw new Refusal(Impossible);
        prisoner.Player.Change(Gold, -ransom);
        prisoner.Free();
        captor.Award("letter_ransom", new JsonObject { [Gold] = ransom }, prisoner.Player.Name);
        new Prison(captor).Count();
    }

    private void WithPrisoner(Action<Prisoner> act)
    {
        var prisoner = Prison.Prisoners.Find(held => held.Player.Id == Player.IdOf(Form.Id("uid")))
            ?? throw new Refusal("prison_he_is_gone");
        act(prisoner);
        prisoner.TellFate();
        Prison.Count(isTold: false);
    }

    /// <summary>Behind a shield nobody holds others.</summary>
    internal static void ReleasePrisoners(Player captor)
    {
        var prison = new Prison(captor);
        foreach (var prisoner in prison.Prisoners)
        {
            Release(prisoner, captor);
            prisoner.TellFate();
        }
        prison.Count();
    }
}
