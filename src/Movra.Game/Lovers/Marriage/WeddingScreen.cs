namespace Movra.Game;

/// <summary>Base class of the screens that show a couple at their wedding.</summary>
[RequiresChild("myModel", typeof(XModelPreviewer))]
[RequiresChild("tarModel", typeof(XModelPreviewer))]
public abstract class WeddingScreen : LoverScreen
{
    protected void ShowCouple(JsonTree child, string lord)
    {
        var partner = child.SubTree("CoupleInfo");
        var skill = LoverController.GetSkill(partner);
        SetText("dateLab", FormatDate(partner.GetInt("MarriageTime")));
        SetText("powerLab", NameValue("word_fightingF",
            $"+{skill.GetInt("strength") + skill.GetInt("strength_add") * (partner.GetInt("Level") - 1):N0}"));
        ShowSpouse("my", child, lord);
        ShowSpouse("tar", partner, partner.GetString("parentName"));
    }

    private void ShowSpouse(string side, JsonTree knight, string lord)
    {
        SetText(side + "Lord", NameValue("marriage_29", Markup.Escape(lord)));
        SetText(side + "ChildName", Escaped(knight, "OffspringName"));
        SetText(side + "Effect", LoverController.FormatSkill(knight, LoverController.GetSkillPercent(knight)));
        ShowChild(xWidget<XModelPreviewer>(side + "Model"), knight);
    }
}
