using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>
/// Handles two campaigns for inviting friends. Returns the player's code, and the castle levels of the friends who
/// joined.
/// </summary>
internal sealed class @share : GameAction
{
    public void getLuxuryInviteInfo() => ReplyWithCampaign(6001);

    public void getNobilityInviteInfo() => ReplyWithCampaign(6002);

    private void ReplyWithCampaign(int campaign) => Reply["info"] = new JsonObject
    {
        ["code_type"] = $"{campaign}",
        ["code"] = $"{RandomExtensions.Hash(Tx.Seed + campaign, Player.Id) % 0x100000000:X8}",
        ["friends"] = new JsonArray(
            [.. Player.ServerData.At(facebook.Joined).Members().Select(friend => Tx.GetPlayer(long.Parse(friend.Key)))
                .Select(static lord => new JsonObject
                {
                    ["name"] = lord.Data.Text("lord.name"),
                    ["level"] = lord.FinishedLevel(Player.CastleSlot),
                })]),
    };
}
