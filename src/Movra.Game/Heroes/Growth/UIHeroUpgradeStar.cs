namespace Movra.Game;

/// <summary>
/// Shows the benefits and the price of a hero's next star. Stays open while the player can afford another star.
/// Otherwise closes, and opens the quality training if the hero is ready for it.
/// </summary>
public class UIHeroUpgradeStar : HeroSheet
{
    protected override int HeaderPosition => 1;

    private string hero_Id => Args.GetString("hero_Id");

    public static void Show(string hero_Id, List<string>? heroIds) =>
        UIMgr.instance.ShowUI("HeroUpgradeStarUI", JsonTree.Create("hero_Id", hero_Id, "heroIds", heroIds));

    protected override void OnStart()
    {
        base.OnStart();
        RedrawOn(Draw, BagPath);
        OnTap("UpgradeBtn", () => Heroes.LvUpStar(hero_Id, reply =>
        {
            if (reply is not null)
                WhileOpen(_ => OnStarAdded()).Callback(reply);
        }));
    }

    protected override void Draw()
    {
        var hero = Heroes.GetHeroServerDataByID(hero_Id)!;
        var (star, quality) = (hero.GetInt("star", 1), hero.GetInt("quality", 1));
        var (before, after) = (PreviewUpgrade(hero, quality, star), PreviewUpgrade(hero, quality, star + 1));
        SetStar("curStar", star);
        SetStar("nextStar", star + 1);
        ShowChanges("MidInfo/list",
            [CompareLevelCaps("word_LvUpperLimit", before, after),
                .. CompareAttributes(before, after, onlyChanged: true)]);
        GetGrowUpInfo(star + 1, quality, hero_Id);
        var owned = Items.GetItemCount(before.GetString("soulstone"));
        var needed = HeroController.GetStoneCost(hero_Id, quality, star + 1);
        SetText("UpgradeBtn/Label",
            $"{(owned < needed ? "[EE0000]" : "[FFE5C4]")}{owned:N0}[-][FFE5C4]/{needed:N0}[-]");
    }

    private void OnStarAdded()
    {
        PlaySound("Lottery_Start");
        ShowMessage("legion_tips3");
        var hero = Heroes.GetHeroByID(hero_Id);
        if (Heroes.HeroCanUpStar(hero))
        {
            Draw();
        }
        else
        {
            CloseUI();
            if (Heroes.HeroCanUpQuality(hero, false))
                UIHeroQualityBreach.Show(hero_Id, null, true);
        }
        // Uses the hero controller to fire the event in the next frame, because this screen may be closed by then.
        Heroes.NextFrame(static _ => Player.FireEvent(CommonEventName.Show_Up_Star, JsonTree.Create("isShow", true)));
    }
}
