namespace Movra.Game;

/// <summary>Shows a house of the street and the people who live there.</summary>
public class UISearchLoverBuildPanel : LoverScreen
{
    public static void Show(string id) => Open("SearchLoverBuildPanelUI", "id", id);

    protected override void Draw()
    {
        SetText("title", Text("girl_" + ShownId));
        ShowPicture(Object, "room", "buildBg/" + ShownId);
        var people = LoverController.Table("girls").SubTrees()
            .Where(person => person.Row.GetString("building") == ShownId);
        xWidget<XList>("list").Fill(people, static (card, person) =>
        {
            ShowPicture(card, "bg",
                $"girlBg/{(person.Row.GetInt("type") == 1 ? person.Key : LoverController.FirstLover)}_bg");
            ShowPicture(card, "icon", "bust/" + person.Key + Lovers.GetGenderSuffix(person.Key));
            card.SetText("npcName", Lovers.NameOf(person.Key));
            card.SetText("npcDesc", Text(person.Row.GetString("desc_bg")));
        });
    }
}
