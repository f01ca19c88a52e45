namespace Movra.Game;

/// <summary>A few lords by name, as those in another's prison; a tap opens a profile.</summary>
public class UIJailList : RealmScreen
{
    public static void Show(List<JsonTree> jails, string title = "tile_prisoners") =>
        Open("JailListUI", "jails", jails, "title", title);

    public override void UpdateUI()
    {
        SetText("title", Text(Args.GetString("title", "tile_prisoners")));
        List("list").Fill(Args.GetSubJsonTreeList("jails"), (row, lord) =>
        {
            DrawFace(row, lord);
            row.SetText("name", UnionTexts.Escaped(lord, "name"));
            row.SetActive("ransom", lord.GetInt("v") > 0);
            row.SetText("amount", lord.GetInt("v"));
            row.SetListener(Visit);
            row.OnTap("face", Visit);

            void Visit() => UIViewLordInfo.Show(lord.GetString("uid"));
        });
    }
}
