using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The armies that a lord's allies have sent to his castle.</summary>
internal sealed class Embassy(Player player)
{
    public const string BuildingType = "B18";

    public long Limit =>
        player.BuildingRow(BuildingType, player.HighestLevel(BuildingType)).Long("effect.friendly_forces_limit");

    /// <summary>How many soldiers of allies are in the lord's castle or on their way to it.</summary>
    public long ReinforcementCount => GuestArmies(MarchType.Reinforce).Sum(march => march.Army.Size);

    /// <summary>
    /// Returns the armies of the given march type that are in the lord's castle or on their way to it.
    /// </summary>
    public List<March> GuestArmies(MarchType type) =>
        player.Tx.Marches.Where("victim = @0 AND type = @1 AND leg <> @2", player.Id, (int)type, (int)MarchPhase.Back);

    public JsonObject View()
    {
        var guests = new JsonObject();
        var soldiers = GuestArmies(MarchType.Reinforce).Where(march => march.Phase == MarchPhase.Staying)
            .SelectMany(march => march.Army.Soldiers)
            .GroupBy(kind => kind.Id, (id, kinds) => (id, kinds.Sum(kind => kind.Amount))).ToList();
        if (soldiers.Count > 0)
            guests["helpFormation"] = new Army(soldiers, []).ToFormation();
        if (GuestArmies(MarchType.Garrison) is not [{ Phase: MarchPhase.Staying } guest, ..])
            return guests;
        var (lord, (k, x, y)) = (guest.Lord, guest.Lord.Place);
        guests["holdFormation"] = guest.Army.ToFormation();
        guests["holdLord"] = new JsonObject
        {
            ["uid"] = lord.Uidk, ["head"] = lord.Data.Text("lord.head"), ["name"] = lord.Name,
            ["k"] = $"{k}", ["x"] = $"{x}", ["y"] = $"{y}",
        };
        guests["holdHero"] = new JsonArray([.. guest.Army.Heroes.Select(lord.GetHero).Select(hero => new JsonObject
        {
            ["id"] = hero.Id, ["lv"] = $"{hero.Level}", ["star"] = $"{hero.Star}", ["quality"] = $"{hero.Quality}",
        })]);
        return guests;
    }
}
