using System.Text.Json.Nodes;
using Shell.Pb3;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>What leaving the city and making war do to a lord.</summary>
internal sealed partial class Player
{
    public const string Shield = "10_shield", Peace = "10_peace_condition";

    private const int FeverCastle = 9;
    private const string HomeUntold = "home_untold";

    public long MarchLimit => CastleEffect("array_limit") + VipEffect("array_increase") + (long)Buff("10_array_limit");

    public long HeroLimit => CastleEffect("hero_limit");

    /// <summary>The soldiers of a march without heroes.</summary>
    public long ArmyLimit =>
        MarchRule.Soldiers(CastleEffect("soldier_limit"), (float)PermanentBuff("10_march_size"), (float)TimedBuff("10_march_size"));

    public bool IsProtected => TimedBuff(Shield) > 0 || TimedBuff(Peace) > 0;

    /// <summary>The bonuses of war fever, while it lasts.</summary>
    public double Fever => HasFever ? FeverRow.At("effect").Members().Sum(bonus => (double)bonus.Value!) : 0;

    private bool HasFever => Data.Number("crazy_endtime") > _now;

    private JsonNode? FeverRow => _tables["craze_buff"].Select(row => row.Value)
        .FirstOrDefault(row => FinishedLevel(Castle) is var level && level >= row.Int("limit_min") && level <= row.Int("limit_max"));

    /// <summary>Whether a lord is he or of his alliance.</summary>
    public bool IsFriendOf(long lord) => lord == Id || HasAlliance && Turn.Lords.Find(lord)?.Alliance == AllianceId;

    /// <summary>Whether both his castle and a place lie in his alliance's land.</summary>
    public bool IsAtHomeIn(Place place) =>
        HasAlliance && new Claims(Turn).AllianceAt(Place) == AllianceId && new Claims(Turn).AllianceAt(place) == AllianceId;

    /// <summary>How much of a resource the warehouse keeps safe.</summary>
    public long Sheltered(string resource) => (long)BuffRule.Raised(
        Level("B20", BestLevel("B20")).Number("effect.limit_" + resource.ToLowerInvariant()), Single("10_cy_cellar"));

    /// <summary>Who has just made war can neither hide nor emigrate.</summary>
    public void NeedCalm()
    {
        if (HasFever)
            throw new Refusal("msg_war_fever");
    }

    /// <summary>An army leaves the city; refuses one that isn't there.</summary>
    public void Muster(Army army)
    {
        if (army.Heroes.Exists(hero => HeroOf(hero).Record.Int("march") == 1) || army.HasLord && Lord != LordState.Normal)
            throw new Refusal("msg_hero_preset");
        Move(army, Leg.Out);
    }

    public void Dismiss(Army army) => Move(army, Leg.Ended);

    /// <summary>A client whose line was down has missed the armies that came home meanwhile.</summary>
    public void TellWhoIsHome()
    {
        if (!Own.Remove(HomeUntold))
            return;
        var heroes = Data.At("heroView.had").Members().Where(hero => hero.Value.Int("march") == 0).Select(hero => hero.Key);
        TellOf(new Army([.. Soldiers.Select(kind => (kind.Key, 0L))], [.. heroes], HasLord: true), Leg.Ended);
    }

    /// <summary>He turns against another lord: that ends his own protection, and war fever rises.</summary>
    public void MakeWar()
    {
        EndPeace();
        EndShield();
        CatchFever();
    }

    public void EndPeace()
    {
        if (TimedBuff(Peace) == 0)
            return;
        Data["peace_cd"] = _now + _tables["kelda_rule"].Number("peace_cd");
        EndTimedBuff(Peace);
    }

    public void EndShield()
    {
        if (TimedBuff(Shield) == 0)
            return;
        EndTimedBuff(Shield);
        foreach (var (item, _) in ItemBuffs().Where(buff => _tables["item"].At($"{buff.Key}.buff.{Shield}") != null).ToList())
            ItemBuffs().Remove(item);
        Turn.Pushes.ToPlayer(Id, AckBuff, []);
    }

    public void CatchFever()
    {
        if (FinishedLevel(Castle) < FeverCastle || FeverRow.Number("craze_time") is not (> 0 and var seconds))
            return;
        SetFever(_now + seconds, seconds);
    }

    public void TellFever() => Turn.Pushes.ToPlayer(Id, AckCrazeTime, new JsonObject
    {
        ["uidk"] = Uidk, ["time"] = Data.Number("crazy_endtime"), ["totalTime"] = Data.Number("crazy_total_time"),
    });

    private void EndFever()
    {
        if (Data.Number("crazy_endtime") > 0 && !HasFever)
            SetFever(0, 0);
    }

    private void SetFever(long end, long seconds)
    {
        (Data["crazy_endtime"], Data["crazy_total_time"]) = (end, seconds);
        TellFever();
    }

    private long CastleEffect(string effect) => Abilities(Castle).Number("effect." + effect);

    private void Move(Army army, Leg leg)
    {
        foreach (var (id, count) in army.Soldiers)
            SendOut(id, leg == Leg.Out ? count : -count);
        foreach (var hero in army.Heroes)
            HeroOf(hero).Record["march"] = leg == Leg.Out ? 1 : 0;
        if (army.HasLord)
            Lord = leg == Leg.Out ? LordState.March : LordState.Normal;
        TellOf(army, leg);
    }

    /// <summary>Tells his client who has left the city or come home.</summary>
    public void TellOf(Army army, Leg leg)
    {
        if (leg == Leg.Ended && !IsSeeded && !Turn.Services.Sockets.IsConnected(Id))
            Own[HomeUntold] = 1;
        var news = army.Formation();
        (news["to"], news["lord"]) = ((int)leg, army.HasLord ? (int)Lord : 0);
        news["soldier"] = new JsonArray([.. army.Soldiers.Select(kind => new JsonObject
        {
            ["id"] = kind.Id, ["sum"] = Soldiers[kind.Id].Number("sum"), ["hurt"] = Soldiers[kind.Id].Number("hurt"),
            ["march"] = Soldiers[kind.Id].Number("march"),
        })]);
        Turn.Pushes.ToPlayer(Id, AckUpdateUserInfo, news);
    }
}
