namespace Movra.Game;

/// <summary>A bare end of an arena fight with the "team" that fought it.</summary>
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
