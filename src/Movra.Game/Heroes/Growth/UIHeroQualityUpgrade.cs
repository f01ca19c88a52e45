namespace Movra.Game;

/// <summary>Shows what a hero has gained by a breach.</summary>
[RequiresChild("PowerInfo", typeof(Widget))]
public class UIHeroQualityUpgrade : HeroSheet
{
    public static void Show(string heroId, int lastPower) =>
        UIMgr.instance.ShowUI("HeroQualityUpgradeUI", JsonTree.Create("heroId", heroId, "lastPower", lastPower));

    protected override void Draw()
    {
        var record = Heroes.GetHeroServerDataByID(Args.GetString("heroId"))!;
        var quality = record.GetInt("quality");
        var before = PreviewUpgrade(record, quality - 1, 5);
        var after = HeroController.GetHeroProp(record);
        SetText("LastQuality", HeroController.QualityToName(quality - 1, true));
        SetText("CurQuality", HeroController.QualityToName(quality, true));
        ShowPower(Args.GetInt("lastPower"), record.GetInt("sword"));
        ShowChanges("GrowInfo/list",
            [LevelCaps("word_LvUpperLimit", before, after), .. Changes(before, after, onlyChanged: false)]);
    }
}
