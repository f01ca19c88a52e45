namespace Movra.Game;

/// <summary>Lists all levels of a technology and marks the player's current one.</summary>
public class UITechnologyTechItemDetail : PlayerScreen
{
    public static void Show(string techId, JsonTree techLvList) =>
        UIMgr.instance.ShowUI("TechnologyTechItemDetailUI",
            JsonTree.Create("techId", techId, "techLvList", techLvList));

    protected override void Draw()
    {
        var id = Args.GetString("techId");
        var levels = Args.GetSubJsonTree("techLvList")
            ?? ZubCityController.FindInstituteTechData(id).GetSubJsonTree(id);
        SetText("title", TechRules.NameOf(id));
        xWidget<XList>("list").Fill(levels.SubTrees().Where(static level => level.Key != "0"), (row, level) =>
        {
            row.GetComponent<Sprite>()
                .SetSpriteName(level.Key == $"{City.techView?.GetInt(id)}" ? "bg_hengdi" : "null");
            row.SetText("Level", level.Key);
            row.SetText("Effect", TechRules.DescribeEffect(level.Row));
        });
    }
}
