using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>
/// Captured lords: what the captor can do with them, and what they can do themselves.
/// </summary>
internal sealed partial class WorldwarAction
{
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
        prisoner.AskRansom(
            Player, Form.Int("num") is >= 0 and var ransom ? ransom : throw new RefusalException(Prisoner.Impossible)));

    public void prisonRelease() => WithPrisoner(prisoner => prisoner.Release(Player));

    /// <summary>Executes a prisoner whose wait is over; with free 1 an item ends the wait.</summary>
    public void prisonKill() => WithPrisoner(prisoner =>
    {
        if (prisoner.Stage == JailState.KillWait && Form.Int("free") == 1)
            Player.UseOrBuy("FLASH_KILL", 1);
        else if (prisoner.Stage != JailState.Kill)
            throw TooEarly("msg_code_4", prisoner.Record.Long("eTime"));
        prisoner.Die(Now);
        prisoner.SendLetter("report_executed", Player);
        AltarFeature.Bless(Player);
    });

    /// <summary>Offers gold for the player's own lord.</summary>
    public void prisonReward() => Reply["num"] = Captured.Offer(Form.Int("num"));

    public void prisonPoison()
    {
        if (Captured.Stage is not (JailState.KillWait or JailState.Kill))
            throw new RefusalException(Prisoner.Impossible);
        Player.UseOrBuy("POISON", 1);
        Captured.TakePoison();
    }

    public void prisonGiveRansom() => Captured.PayRansom();

    /// <summary>
    /// Brings a dead lord back: for nothing (free 1) once his time is over, before that for an item or its price.
    /// </summary>
    public void lordRebirth()
    {
        if (Player.LordState != LordState.Died)
            throw new RefusalException(Prisoner.Impossible);
        if (Captured.Record.Long("eTime") is var end && end > Now)
            Player.UseOrBuy("REBIRTH", Form.Int("free") == 1 ? throw TooEarly("msg_code_4", end) : 1);
        Captured.Free();
    }

    private void WithPrisoner(Action<Prisoner> act)
    {
        var prisoner = Prison.Prisoners.Find(held => held.Player.Id == Player.IdOf(Form.Id("uid")))
            ?? throw new RefusalException("prison_he_is_gone");
        act(prisoner);
        prisoner.TellFate();
        Prison.Count(isTold: false);
    }
}
