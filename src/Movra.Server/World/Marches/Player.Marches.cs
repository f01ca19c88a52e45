using System.Text.Json.Nodes;
using Shell.Pb3;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

/// <summary>What leaving the city and making war do to a lord.</summary>
internal sealed partial class Player
{
    private const string HomeUntold = "home_untold";

    public long MarchLimit => CastleEffect("array_limit") + VipEffect("array_increase") + (long)Buff("10_array_limit");

    public long HeroLimit => CastleEffect("hero_limit");

    /// <summary>The soldiers of a march without heroes.</summary>
    public long ArmyLimit =>
        MarchRule.Soldiers(
            CastleEffect("soldier_limit"), (float)PermanentBuff("10_march_size"), (float)TimedBuff("10_march_size"));

    /// <summary>Whether a lord is he or of his alliance.</summary>
    public bool IsFriendOf(long lord) => lord == Id || HasAlliance && Turn.Lords.Find(lord)?.Alliance == AllianceId;

    /// <summary>Whether both his castle and a place lie in his alliance's land.</summary>
    public bool IsAtHomeIn(Place place) =>
        HasAlliance && new Claims(Turn).AllianceAt(Place) == AllianceId
        && new Claims(Turn).AllianceAt(place) == AllianceId;

    /// <summary>How much of a resource the warehouse keeps safe.</summary>
    public long Sheltered(string resource) => (long)BuffRule.Raised(
        Level("B20", BestLevel("B20")).Number("effect.limit_" + resource.ToLowerInvariant()), Single("10_cy_cellar"));

    /// <summary>An army leaves the city; refuses one that isn't there.</summary>
    public void Muster(Army army)
    {
        if (army.Heroes.Exists(hero => HeroOf(hero).Record.Int("march") == 1)
            || army.HasLord && Lord != LordState.Normal)
            throw new Refusal("msg_hero_preset");
        Move(army, Leg.Out);
    }

    public void Dismiss(Army army) => Move(army, Leg.Ended);

    /// <summary>A client whose line was down has missed the armies that came home meanwhile.</summary>
    public void TellWhoIsHome()
    {
        if (!Own.Remove(HomeUntold))
            return;
        var heroes = Data.At("heroView.had").Members().Where(hero => hero.Value.Int("march") == 0)
            .Select(hero => hero.Key);
        TellOf(new Army([.. Soldiers.Select(kind => (kind.Key, 0L))], [.. heroes], HasLord: true), Leg.Ended);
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

    /// <summary>He turns against another lord: that ends his own protection, and war fever rises.</summary>
    public void MakeWar()
    {
        var protection = new Protection(this);
        protection.EndPeace();
        protection.EndShield();
        new WarFever(this).Catch();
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
}
