/*
 * Compares a hero's previous quality with the one just reached, in level cap, attributes and
 * power.
 */
namespace Movra.Game;

/// <summary>Shows what a hero has gained by reaching a new quality.</summary>
[RequiresChild("PowerInfo", typeof(Widget))]
public class UIHeroQualityUpgrade : HeroSheet
{
    public static void Show(string heroId, int lastPower) =>
        UIMgr.instance.ShowUI("HeroQualityUpgradeUI", JsonTree.Create("heroId", heroId, "lastPower", lastPower));

    protected override void Draw()
    {
        var hero = Heroes.GetHeroServerDataByID(Args.GetString("heroId"))!;
        var quality = hero.GetInt("quality");
        // The hero's data already holds the new quality, so the old state is computed as one
        // quality lower with 5 stars: for quality 3, that is quality 2. The old power can't be
        // read from the hero any more and comes from the caller.
        var before = PreviewUpgrade(hero, quality - 1, 5);
        var after = HeroController.GetHeroProp(hero);
        SetText("LastQuality", HeroController.QualityToName(quality - 1, true));
        SetText("CurQuality", HeroController.QualityToName(quality, true));
        ShowPower(Args.GetInt("lastPower"), hero.GetInt("sword"));
        ShowChanges("GrowInfo/list",
            [CompareLevelCaps("word_LvUpperLimit", before, after),
                .. CompareAttributes(before, after, onlyChanged: false)]);
    }
}
