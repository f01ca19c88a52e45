namespace Movra.Game;

/// <summary>The ancient battlegrounds, each with its end and its kingdoms.</summary>
public class UIAncientServerList : RealmScreen
{
    public static void ShowUI() => Open("AncientServerListUI");

    public override void UpdateUI()
    {
        var servers = Player.Need<ServerListController>();
        List("list").Fill(servers.GetAncientWarList().Branches(), (cell, realm) =>
        {
            var left = (servers.GetAncientWarInfo(realm.Key.AsNumber())?.GetInt("end_time") ?? 0) - Now;
            var members = realm.Row.IsEmpty
                ? Text("word_none")
                : string.Join(',', realm.Row.GetKeys().Select(static kid => "K" + kid));
            cell.Put("label_title", $"{Text("ancient_battleground")}-#{realm.Key}");
            cell.Put("label_k_info", $"[FE8023]{Fact("kingdom_joined", "")}[-][FFFFFF]{members}[-]");
            cell.RunClock("label_time", left, UpdateAfterClock);
            cell.Reveal("label_over", left < 1);
        });
    }
}
