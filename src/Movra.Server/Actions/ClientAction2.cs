namespace Movra.Server;

sealed class ClientAction2 : GameAction
{
    const int LongestReport = 64 * 1024;
    const int ReportsKept = 1000;

    /// <summary>An error report of the client.</summary>
    public void setClientData()
    {
        var text = Form.Text("error_msg");
        Rows.Run("INSERT INTO reports (time, player, text) VALUES (@0, @1, @2)", Now, Player.Id, text.Length > LongestReport ? text[..LongestReport] : text);
        Rows.Run("DELETE FROM reports WHERE id <= (SELECT MAX(id) FROM reports) - @0", ReportsKept);
        Services.Log.LogInformation("Player {Player} reported an error", Player.Id);
    }

    public void setNetworkSpeed() { }
}
