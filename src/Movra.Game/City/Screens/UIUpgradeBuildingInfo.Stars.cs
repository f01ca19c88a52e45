using static Movra.Game.BuildingScreens;

namespace Movra.Game;

// Shows the building's stars. Above level 30, every ten levels make a star.
public abstract partial class UIUpgradeBuildingInfo
{
    public virtual void UpdateStarInfo()
    {
        UpdateBigStarInfo(m_build_lv);
        UpdateConditionStarList(m_build_lv);
    }

    /// <summary>
    /// Shows the stars that the building has. A star that the player hasn't confirmed yet doesn't count.
    /// </summary>
    protected void UpdateBigStarInfo(int lv)
    {
        var count = StarsAt(lv) - (m_curBuild.GetInt("tips") > 0 ? 1 : 0);
        FindWidget<XBuildStarList>("XBigBuildStarList")?.SetStarList(count, count, -1);
        if (count == 0)
            Show("BigStarG", false);
    }

    /// <summary>Shows the building's progress towards the next star.</summary>
    protected void UpdateConditionStarList(int lv)
    {
        var lit = m_curBuild.GetInt("tips") >= 1 ? LevelsPerStar : lv % LevelsPerStar;
        FindWidget<XBuildStarList>("XConditionBuildStarList")?.SetStarList(LevelsPerStar, lit, -1);
        xButton("StarInfoBuildBtn").SetListener(() => UITip.ShowTextTip(Localization.Get("Maincity_344")));
    }
}
