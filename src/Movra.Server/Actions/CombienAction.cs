using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class CombienAction : GameAction
{
    /// <summary>The second half of the login; everything is in the first one here.</summary>
    public void run() => Reply["serv_time"] = Now;

    /// <summary>City, soldiers and alliance help anew, each only when the client's digest of it is old.</summary>
    public void getMainCity()
    {
        Answer("md5_city", "city_info", Player.Data["maincity"]);
        Answer("md5_soldier", "soldier_list", Player.Data["soldier_list"]);
        Answer("md5_help", "group_help",
            Player.Data.At("group.help_list") is { } help ? new JsonObject { ["help_list"] = help.DeepClone() } : null);
        Reply["actAuthority"] = Player.Data["actAuthority"]?.DeepClone();
    }

    private void Answer(string digestKey, string key, JsonNode? section)
    {
        var digest = Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(section?.ToJsonString() ?? "")));
        Reply[digestKey] = digest;
        if (section != null && Form.Text(digestKey) != digest)
            Reply[key] = section.DeepClone();
    }
}
