using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>Deeds that the whole kingdom hears of, by their rows in the table "kelda_system_notice".</summary>
internal sealed partial class Player
{
    private const string CastleNotice = "1";

    /// <summary>Those since the player was loaded, as the socket carries them.</summary>
    public List<JsonObject> Notices { get; } = [];

    private void Announce(string row, params string[] words) => Notices.Add(new JsonObject
    {
        ["tpId"] = row,
        ["data"] = new JsonArray([.. words.Select(static word => new JsonObject { ["str"] = word })]).ToJsonString(),
    });
}
