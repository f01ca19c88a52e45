using System.Text.Json.Nodes;
using Shell.Pb3;

namespace Movra.Server;

// Captured lords: what their captors can do with them, and what they can do themselves.
internal sealed partial class WorldwarAction
{
    private Prison Prison => new(Player);

    private Prisoner PlayerAsPrisoner => new(Player);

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

    /// <summary>Sets the ransom for a prisoner; 0 for none.</summary>
    public void prisonRansom() => WithPrisoner(prisoner =>
        prisoner.DemandRansom(
            Player, Form.Int("num") is >= 0 and var ransom ? ransom
                : throw new RefusalException(Prisoner.ImpossibleCode)));

    public void prisonRelease() => WithPrisoner(prisoner => prisoner.Release(Player));

    /// <summary>Executes a prisoner after his waiting time. If "free" is 1, an item skips the waiting time.</summary>
    public void prisonKill() => WithPrisoner(prisoner =>
    {
        if (prisoner.Stage == JailState.KillWait && Form.Int("free") == 1)
            Player.UseOrBuy("FLASH_KILL", 1);
        else if (prisoner.Stage != JailState.Kill)
            throw TooEarly("msg_code_4", prisoner.Record.Long("eTime"));
        prisoner.Die(Now);
        prisoner.SendReport("report_executed", Player);
        AltarFeature.Bless(Player);
    });

    /// <summary>Offers gold for the release of the player's captured lord.</summary>
    public void prisonReward() => Reply["num"] = PlayerAsPrisoner.OfferRansom(Form.Int("num"));

    /// <summary>Poisons the player's captured lord, who dies after some time.</summary>
    public void prisonPoison()
    {
        if (PlayerAsPrisoner.Stage is not (JailState.KillWait or JailState.Kill))
            throw new RefusalException(Prisoner.ImpossibleCode);
        Player.UseOrBuy("POISON", 1);
        PlayerAsPrisoner.TakePoison();
    }

    public void prisonGiveRansom() => PlayerAsPrisoner.PayRansom();

    /// <summary>
    /// Revives the player's dead lord: for free after a waiting time, or earlier for an item or its price. With "free"
    /// 1, refuses before the waiting time is over instead of using an item.
    /// </summary>
    public void lordRebirth()
    {
        if (Player.LordState != LordState.Died)
            throw new RefusalException(Prisoner.ImpossibleCode);
        if (PlayerAsPrisoner.Record.Long("eTime") is var end && end > Now)
            Player.UseOrBuy("REBIRTH", Form.Int("free") == 1 ? throw TooEarly("msg_code_4", end) : 1);
        PlayerAsPrisoner.ReturnToNormal();
    }

    private void WithPrisoner(Action<Prisoner> act)
    {
        var prisoner = Prison.Prisoners.Find(held => held.Player.Id == Player.IdOf(Form.Id("uid")))
            ?? throw new RefusalException("prison_he_is_gone");
        act(prisoner);
        prisoner.PushState();
        Prison.UpdateCount(notifyCaptor: false);
    }
}
