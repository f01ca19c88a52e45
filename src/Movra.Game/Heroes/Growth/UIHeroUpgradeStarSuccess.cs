/*
 * Compares a hero before and after a new star, using the star number from the arguments and the
 * hero's current data for the rest.
 */
namespace Movra.Game;

/// <summary>Shows what a hero has gained by a new star.</summary>
[RequiresChild("PowerInfo", typeof(Widget))]
public class UIHeroUpgradeStarSuccess : HeroSheet
{
    /// <summary>
    /// False while the star upgrade screen is still active, since that screen then remains open.
    /// </summary>
    protected override bool UncoversHeroScreen => !UIMgr.instance.IsUIActive("HeroUpgradeStarUI");

    public static void Show(string heroId, List<string>? heroIds, int curStarNum) =>
        UIMgr.instance.ShowUI("HeroUpgradeStarSuccessUI",
            JsonTree.Create("heroId", heroId, "heroIds", heroIds, "curStarNum", curStarNum));

    protected override void Draw()
    {
        var (id, star) = (Args.GetString("heroId"), Args.GetInt("curStarNum"));
        var hero = Heroes.GetHeroServerDataByID(id)!;
        var quality = hero.GetInt("quality", 1);
        // Computes the old state with one star less at the same quality; for a third star, that is
        // two stars. The old power is derived from this preview as well, so the caller needn't
        // pass it.
        var before = PreviewUpgrade(hero, quality, star - 1);
        var after = HeroController.GetHeroProp(hero);
        SetStar("Star", star);
        ShowChanges("MidInfo/list",
            [CompareLevelCaps("word_LvUpperLimit", before, after),
                .. CompareAttributes(before, after, onlyChanged: true)]);
        ShowPower(HeroController.GetHeroSword(before), hero.GetInt("sword"));
        GetGrowUpInfo(star, quality, id);
        PlaySound("Hero_star");
    }
}
