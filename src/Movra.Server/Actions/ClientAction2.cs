using System.Text.Json.Nodes;

namespace Movra.Server;

internal sealed class ClientAction2 : GameAction
{
    private const int MaxReportLength = 64 * 1024;
    private const int MaxReports = 1000;

    /// <summary>Stores an error report from the client.</summary>
    public void setClientData()
    {
        var text = Form.Text("error_msg");
        text = text[..Math.Min(text.Length, MaxReportLength)];
        Sql.Run("INSERT INTO reports (time, player, text) VALUES (@0, @1, @2)", Now, Player.Id, text);
        Sql.Run("DELETE FROM reports WHERE id <= (SELECT MAX(id) FROM reports) - @0", MaxReports);
        Services.Log.LogInformation("Player {Player} reported an error", Player.Id);
    }

    /// <summary>
    /// Returns the Chinese translation of an NPC's notice or message about alliances, and any other text unchanged,
    /// because this server has no translator.
    /// </summary>
    public void translateG()
    {
        var text = Form.Text("content");
        Reply["content"] = Form.Text("tolang") != "zh" ? text
            : Tables["alliance_talk"].SelectMany(kind => kind.Value!.AsArray()).OfType<JsonArray>()
                .FirstOrDefault(translations => $"{translations[0]}" == text)?[1]!.DeepClone() ?? text;
    }

    public void setNetworkSpeed() { }
}
