using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// The part of a player's data that lists and the map show. It is available without loading the player.
/// </summary>
/// <param name="AllianceId">The alliance's id; 0 for none.</param>
/// <param name="Seen">The time of the player's last request. For an NPC, <see cref="Lords.LastSeen"/> calculates
/// it.</param>
/// <param name="Looks">What others see of the lord: "head", "p_head", "sex", "titleId", "country_code", "vip_lv", and
/// the members that features add.</param>
internal sealed record LordSummary(
    long Id, string Name, string Nick, Place Place, int Castle, int Level, long Power, long Kills,
    long AllianceId, long Seen, JsonObject Looks)
{
    public string Uidk => Player.UidkOf(Id);

    public bool IsNpc => Id >= Lords.FirstNpcId;

    /// <summary>The kingdom to which the lord belongs, even while his castle is abroad.</summary>
    public int HomeKingdom => Looks.ContainsKey("home") ? Looks.Int("home") : Place.Kingdom;

    public static LordSummary Of(Player player)
    {
        var lord = player.Data.GetOrAdd("lord");
        var looks = new JsonObject { ["vip_lv"] = player.Data.Int("user_info.vip_lv") };
        foreach (var key in (string[])["head", "p_head", "sex", "titleId", "country_code"])
            looks[key] = lord[key]?.DeepClone();
        foreach (var feature in Feature.All)
            feature.Summarize(player, looks);
        return new LordSummary(
            player.Id, player.Name, lord.Text("nickName"), player.Place, player.FinishedLevel(Player.CastleSlot),
            lord.Int("lv"),
            lord.Long("sword"), player.GetTally(Deed.Kill), player.AllianceId, player.ServerData.Long("seen"), looks);
    }
}
