namespace Movra.Game;

/// <summary>All levels of a talent.</summary>
public class UILordTechDetail : TalentScreen
{
    public static void Show(string type, string genius_id) =>
        UIMgr.instance.ShowUI("LordTechDetailUI", JsonTree.Create("type", type, "genius_id", genius_id));

    protected override void Draw()
    {
        var rows = RowsOf(Args.GetString("type"), Args.GetString("genius_id"));
        Put("title", Text(rows.GetString("0.name_key")));
        Put("EffectTitle", Text(rows.GetString("0.name_key")));
        xWidget<XList>("list").Fill(rows.Branches().Where(static level => level.Key != "0"), static (row, level) =>
        {
            row.Put("level", level.Key);
            row.Put("effect", TechRules.Percent(Effects(level.Row).LastOrDefault()));
        });
    }
}
