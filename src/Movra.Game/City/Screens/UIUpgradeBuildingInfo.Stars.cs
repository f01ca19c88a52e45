using static Movra.Game.BuildingScreens;

namespace Movra.Game;

// Shows the building's stars. A building gets a star for every ten levels above level 30.
public abstract partial class UIUpgradeBuildingInfo
{
    public virtual void UpdateStarInfo()
    {
        UpdateBigStarInfo(m_build_lv);
        UpdateConditionStarList(m_build_lv);
    }

    /// <summary>
    /// Shows how many stars the building has. Its stored level doesn't count a star that the player hasn't confirmed
    /// yet.
    /// </summary>
    protected void UpdateBigStarInfo(int level)
    {
        var count = StarsAt(level);
        FindWidget<XBuildStarList>("XBigBuildStarList")?.SetStarList(count, count, -1);
        if (count == 0)
            Show("BigStarG", false);
    }

    /// <summary>Shows how many of the levels for the next star the building has reached.</summary>
    protected void UpdateConditionStarList(int level)
    {
        var litCount = m_curBuild.GetInt("tips") >= 1 ? LevelsPerStar : level % LevelsPerStar;
        FindWidget<XBuildStarList>("XConditionBuildStarList")?.SetStarList(LevelsPerStar, litCount, -1);
        xButton("StarInfoBuildBtn").SetListener(() => UITip.ShowTextTip(Localization.Get("Maincity_344")));
    }
}
