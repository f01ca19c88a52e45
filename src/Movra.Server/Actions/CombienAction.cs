using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class CombienAction : GameAction
{
    /// <summary>
    /// Called during the login, after IndexAction.run has returned the player's data. Returns only the time.
    /// </summary>
    public void run() => Reply["serv_time"] = Now;

    /// <summary>
    /// Returns the city, the soldiers and the alliance's help requests, each only if the client's copy is outdated.
    /// </summary>
    public void getMainCity()
    {
        AddIfChanged("md5_city", "city_info", Player.Data["maincity"]);
        AddIfChanged("md5_soldier", "soldier_list", Player.Data["soldier_list"]);
        AddIfChanged("md5_help", "group_help",
            Player.Data.At("group.help_list") is { } help ? new JsonObject { ["help_list"] = help.DeepClone() } : null);
        Reply["actAuthority"] = Player.Data["actAuthority"]?.DeepClone();
    }

    private void AddIfChanged(string digestKey, string key, JsonNode? section)
    {
        var digest = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(section?.ToJsonString() ?? "")));
        Reply[digestKey] = digest;
        if (section != null && Form.Text(digestKey) != digest)
            Reply[key] = section.DeepClone();
    }
}
