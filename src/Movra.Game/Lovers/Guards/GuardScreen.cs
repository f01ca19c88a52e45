namespace Movra.Game;

/// <summary>Base of the screens that show what a hero is worth as a companion's guard.</summary>
public abstract class GuardScreen : HeroDialog
{
    protected const string GuardMark = "image_shouhu";

    /// <summary>The last tier that the hero has reached with all before it.</summary>
    protected void UpdatePropertyList(string heroId)
    {
        var hero = Store.GetSubJsonTree("heroView.had." + heroId);
        var bonus = LoverController.Table("hero_guard").SubTrees()
            .TakeWhile(tier =>
                tier.Row.GetInt("lv") <= hero?.GetInt("lv") && tier.Row.GetInt("quality") <= hero.GetInt("quality"))
            .LastOrDefault().Row.SubTree("effect");
        SetActive("PropertyDes", hero is not null && bonus.IsEmpty);
        List("PropertyList").Fill(bonus.GetKeys(), (line, name) =>
            line.NeedInChildren<Label>().Text = NameValue(name, bonus.GetInt(name)));
    }
}
