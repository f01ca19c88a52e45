namespace Movra.Game;

/// <summary>Base class of the screens that show a hero's bonuses as a companion's guard.</summary>
public abstract class GuardScreen : HeroDialog
{
    protected const string GuardSprite = "image_shouhu";

    /// <summary>Shows the bonuses that a hero gives as a guard, which depend on the hero's level and quality.</summary>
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
