namespace Movra.Game;

/// <summary>
/// Lists players by name, for example the prisoners in another castle. A tap opens the player's profile.
/// </summary>
public class UIJailList : RealmScreen
{
    public static void Show(List<JsonTree> jails, string title = "tile_prisoners") =>
        Open("JailListUI", "jails", jails, "title", title);

    public override void UpdateUI()
    {
        SetText("title", Text(Args.GetString("title", "tile_prisoners")));
        List("list").Fill(Args.GetSubJsonTreeList("jails"), (row, lord) =>
        {
            DrawPortrait(row, lord);
            row.SetText("name", UnionTexts.Escaped(lord, "name"));
            row.SetActive("ransom", lord.GetInt("v") > 0);
            row.SetText("amount", lord.GetInt("v"));
            row.SetListener(Visit);
            row.OnTap("face", Visit);

            void Visit() => UIViewLordInfo.Show(lord.GetString("uid"));
        });
    }
}
