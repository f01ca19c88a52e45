using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

/// <summary>Captured lords: what the captor can do with them, and what they can do themselves. Ransoms are gold.</summary>
internal sealed partial class WorldwarAction
{
    private const string Impossible = "msg_impossible_upgrade";
    private const string Gold = "G";

    public void prisonView()
    {
        var list = new JsonArray();
        foreach (var prisoner in Player.Prisoners)
        {
            var entry = prisoner.Jail.DeepClone().AsObject();
            foreach (var key in (string[])["uid", "uidk", "name", "lv", "head", "p_head"])
                entry[key] = prisoner.Data.At("lord." + key)?.DeepClone();
            entry["state"] = (int)prisoner.JailStage;
            list.Add(entry);
        }
        Player.Data["jail_num"] = list.Count;
        Reply["jailList"] = list;
    }

    /// <summary>Names the price of a prisoner's freedom; 0 for none.</summary>
    public void prisonRansom() => WithPrisoner(prisoner =>
        AskRansom(prisoner, Player, Form.Number("num") is >= 0 and var ransom ? ransom : throw new Refusal(Impossible)));

    public void prisonRelease() => WithPrisoner(prisoner => Release(prisoner, Player));

    /// <summary>Executes a prisoner whose wait is over; with free 1 an item ends the wait.</summary>
    public void prisonKill() => WithPrisoner(prisoner =>
    {
        if (prisoner.JailStage == JailState.KillWait && Form.Number("free") == 1)
            Player.UseOrBuy("FLASH_KILL", 1);
        else if (prisoner.JailStage != JailState.Kill)
            throw TooEarly("msg_code_4", prisoner.Jail.Number("eTime"));
        prisoner.KillLord(Now);
        prisoner.Hear("report_executed", Player);
        AltarFeature.Bless(Player);
    });

    /// <summary>
    /// Offers gold for the player's own lord; no more than there is. The captor takes it by asking for no more, and has done so if he
    /// has named a price that it covers.
    /// </summary>
    public void prisonReward()
    {
        var reward = Form.Number("num");
        if (Player.Lord != LordState.Prison || reward < 0)
            throw new Refusal(Impossible);
        Player.Jail["reward"] = reward <= Player.Owned(Gold) ? reward : throw new Refusal("msg_code_1412");
        Reply["num"] = reward;
        if (Turn.FindPlayer(Player.IdOf(Player.Jail.Text("uid"))) is not { } captor)
            return;
        if (Player.Jail.Number("ransom") is > 0 and var ransom && ransom <= reward)
        {
            PayRansom(Player);
            Player.TellFate();
            Player.Hear("report_ransomed", captor);
            Reply["num"] = 0;
            return;
        }
        captor.TellOfPrisoners();
        if (reward > 0)
            Reports.Send(Turn, captor.Id, "report_offer", Player.Place, Player.Name, more: [reward]);
    }

    public void prisonPoison()
    {
        if (Player.JailStage is not (JailState.KillWait or JailState.Kill))
            throw new Refusal(Impossible);
        Player.UseOrBuy("POISON", 1);
        Player.PoisonLord();
    }

    public void prisonGiveRansom() => PayRansom(Player);

    /// <summary>Brings a dead lord back: for nothing (free 1) once his time is over, before that for an item or its price.</summary>
    public void lordRebirth()
    {
        if (Player.Lord != LordState.Died)
            throw new Refusal(Impossible);
        if (Player.Jail.Number("eTime") is var end && end > Now)
            Player.UseOrBuy("REBIRTH", Form.Number("free") == 1 ? throw TooEarly("msg_code_4", end) : 1);
        Player.FreeLord();
    }

    /// <summary>When it takes no more than half of his gold.</summary>
    [Due]
    private static void SeededLordPays(Turn turn, string id)
    {
        var lord = turn.PlayerOf(Player.IdOf(id));
        if (lord.Lord == LordState.Prison && lord.Jail.Number("ransom") is > 0 and var ransom && ransom <= lord.Owned(Gold) / 2)
            PayRansom(lord);
    }

    /// <summary>He wants a tenth of a player's gold.</summary>
    [Due]
    internal static void SeededLordAsks(Turn turn, string id)
    {
        var lord = turn.PlayerOf(Player.IdOf(id));
        if (lord.Lord != LordState.Prison || turn.FindPlayer(Player.IdOf(lord.Jail.Text("uid"))) is not { IsSeeded: true } captor)
            return;
        AskRansom(lord, captor, lord.Owned(Gold) / 10);
        lord.TellFate();
    }

    private static void AskRansom(Player prisoner, Player captor, long ransom)
    {
        prisoner.Jail["ransom"] = ransom;
        if (prisoner.IsSeeded)
        {
            Habits.Soon(prisoner.Turn, nameof(SeededLordPays), prisoner.Id);
        }
        else if (ransom > 0 && ransom <= Math.Min(prisoner.Jail.Number("reward"), prisoner.Owned(Gold)))
        {
            PayRansom(prisoner);
            prisoner.Hear("report_ransomed", captor);
        }
        else if (ransom > 0)
        {
            Reports.Send(prisoner.Turn, prisoner.Id, "report_ransom", captor.Place, captor.Name, more: [ransom]);
        }
    }

    private static void Release(Player prisoner, Player captor)
    {
        prisoner.FreeLord();
        prisoner.Hear("report_released", captor);
    }

    private static void PayRansom(Player prisoner)
    {
        var (turn, ransom) = (prisoner.Turn, prisoner.Jail.Number("ransom"));
        if (prisoner.Lord != LordState.Prison || ransom < 1 || turn.FindPlayer(Player.IdOf(prisoner.Jail.Text("uid"))) is not { } captor)
            throw new Refusal(Impossible);
        prisoner.Change(Gold, -ransom);
        prisoner.FreeLord();
        captor.Award("letter_ransom", new JsonObject { [Gold] = ransom }, prisoner.Name);
        captor.CountPrisoners();
    }

    private void WithPrisoner(Action<Player> act)
    {
        var prisoner = Player.Prisoners.Find(held => held.Id == Player.IdOf(Form.Id("uid")))
            ?? throw new Refusal("prison_he_is_gone");
        act(prisoner);
        prisoner.TellFate();
        Player.CountPrisoners(isTold: false);
    }

    private void ReleasePrisoners(Player captor)
    {
        foreach (var prisoner in captor.Prisoners)
        {
            Release(prisoner, captor);
            prisoner.TellFate();
        }
        captor.CountPrisoners();
    }
}
