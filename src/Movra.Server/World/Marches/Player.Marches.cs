using System.Text.Json.Nodes;
using Shell.Pb3;
using static Shell.Pb3.Proto.Types.No;

namespace Movra.Server;

// Marches: their limits, who is away or at home, and the consequences of turning against other lords.
internal sealed partial class Player
{
    private const string UnsentReturn = "home_untold";

    public long MarchLimit => CastleEffect("array_limit") + VipEffect("array_increase") + (long)Buff("10_array_limit");

    public long HeroLimit => CastleEffect("hero_limit");

    /// <summary>The maximum number of soldiers in a march without heroes.</summary>
    public long ArmyLimit =>
        MarchRule.MaxSoldiers(
            CastleEffect("soldier_limit"), (float)PermanentBuff("10_march_size"), (float)TimedBuff("10_march_size"));

    /// <summary>Whether a lord is this player or a member of his alliance.</summary>
    public bool IsAllyOf(long lordId) => lordId == Id || HasAlliance && Tx.Lords.Find(lordId)?.AllianceId == AllianceId;

    /// <summary>Whether both the player's castle and the given position lie in his alliance's land.</summary>
    public bool HasHomeAdvantageAt(Place place) =>
        HasAlliance && new LandClaims(Tx).AllianceAt(Place) == AllianceId
        && new LandClaims(Tx).AllianceAt(place) == AllianceId;

    /// <summary>How much of a resource the warehouse keeps safe.</summary>
    public long ProtectedAmount(string resource) => (long)BuffRule.Increase(
        BuildingRow("B20", HighestLevel("B20")).Long("effect.limit_" + resource.ToLowerInvariant()),
        GetBuffAsFloat("10_cy_cellar"));

    /// <summary>Takes an army out of the city; refuses if part of it isn't at home.</summary>
    public void SendOutArmy(Army army)
    {
        if (army.Heroes.Exists(hero => GetHero(hero).Record.Int("march") == 1)
            || army.HasLord && LordState != LordState.Normal)
            throw new RefusalException("msg_hero_preset");
        Move(army, MarchPhase.Out);
    }

    public void TakeBackArmy(Army army) => Move(army, MarchPhase.Ended);

    /// <summary>Tells a reconnected client who is at home, if armies returned while it was disconnected.</summary>
    public void PushMissedReturns()
    {
        if (!ServerData.Remove(UnsentReturn))
            return;
        var heroes = Data.At("heroView.had").Members().Where(hero => hero.Value.Int("march") == 0)
            .Select(hero => hero.Key);
        PushArmy(new Army([.. Soldiers.Select(kind => (kind.Key, 0L))], [.. heroes], HasLord: true), MarchPhase.Ended);
    }

    /// <summary>Tells the player's client who has left the city or come home.</summary>
    public void PushArmy(Army army, MarchPhase phase)
    {
        if (phase == MarchPhase.Ended && !IsNpc && !Tx.Services.Sockets.IsConnected(Id))
            ServerData[UnsentReturn] = 1;
        var update = army.ToFormation();
        (update["to"], update["lord"]) = ((int)phase, army.HasLord ? (int)LordState : 0);
        update["soldier"] = new JsonArray([.. army.Soldiers.Select(kind => new JsonObject
        {
            ["id"] = kind.Id, ["sum"] = Soldiers[kind.Id].Long("sum"), ["hurt"] = Soldiers[kind.Id].Long("hurt"),
            ["march"] = Soldiers[kind.Id].Long("march"),
        })]);
        Tx.Pushes.ToPlayer(Id, AckUpdateUserInfo, update);
    }

    /// <summary>
    /// Called when the player turns against another lord: ends his own protection and gives him war fever.
    /// </summary>
    public void MakeWar()
    {
        var protection = new Protection(this);
        protection.EndPeace();
        protection.EndShield();
        new WarFever(this).Start();
    }

    private long CastleEffect(string effect) => CurrentBuildingRow(CastleSlot).Long("effect." + effect);

    private void Move(Army army, MarchPhase phase)
    {
        foreach (var (id, count) in army.Soldiers)
            SendOutSoldiers(id, phase == MarchPhase.Out ? count : -count);
        foreach (var hero in army.Heroes)
            GetHero(hero).Record["march"] = phase == MarchPhase.Out ? 1 : 0;
        if (army.HasLord)
            LordState = phase == MarchPhase.Out ? LordState.March : LordState.Normal;
        PushArmy(army, phase);
    }
}
