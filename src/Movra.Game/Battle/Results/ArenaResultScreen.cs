namespace Movra.Game;

/// <summary>A simple result screen for a fight in the arena. It shows the heroes in "team".</summary>
public abstract class ArenaResultScreen : CampaignScreen
{
    public override void OnShow(XEvent e)
    {
        base.OnShow(e);
        xWidget<XList>("HeroList").Refill(e.ps.GetSubJsonTreeList("team"),
            static (cell, hero) => cell.Need<XZubViewBox>().SetHero(hero));
        OnTap("OK", CloseUI);
    }

    public override void CloseUI()
    {
        base.CloseUI();
        CityMgr.instance.EnterCity();
    }
}
