/*
 * Draws a cell per battleground from the list in ServerListController, and looks up the end time
 * of each by the same key.
 */
namespace Movra.Game;

/// <summary>Lists the ancient battlegrounds, each with the time left and the kingdoms that take part.</summary>
public class UIAncientServerList : RealmScreen
{
    public static void ShowUI() => Open("AncientServerListUI");

    public override void UpdateUI()
    {
        var servers = Player.Need<ServerListController>();
        List("list").Fill(servers.GetAncientWarList().SubTrees(), (cell, realm) =>
        {
            // Without info the end time counts as 0, which makes the result negative, so the
            // battleground is shown as over.
            var secondsLeft = (servers.GetAncientWarInfo(realm.Key.AsNumber())?.GetInt("end_time") ?? 0) - Now;
            // Kingdoms 12 and 15 become "K12,K15".
            var kingdoms = realm.Row.IsEmpty
                ? Text("word_none")
                : string.Join(',', realm.Row.GetKeys().Select(static kid => "K" + kid));
            cell.SetText("label_title", $"{Text("ancient_battleground")}-#{realm.Key}");
            cell.SetText("label_k_info", $"[FE8023]{NameValue("kingdom_joined", "")}[-][FFFFFF]{kingdoms}[-]");
            cell.StartCountdown("label_time", secondsLeft, UpdateAfterCountdown);
            cell.SetActive("label_over", secondsLeft < 1);
        });
    }
}
