namespace Movra.Game;

/// <summary>A building without a menu. A tap opens the building's screen, if it has one.</summary>
public sealed class OtherItem : SceneItem
{
    private const string HouseOfLove = "B35";
    private const string BoatRedPointKey = "boatView";
    private const string SearchCountPath = "ladyInfo.FindNum";

    /// <summary>Handles a tap. For a locked building, only shows how to unlock it, without moving the camera.</summary>
    public override void OnClick3D(SceneObject obj)
    {
        if (IsBuilt && !Features.CheckFeatureIsUnlock(m_build_id))
        {
            PlayClickSound();
            CheckUnlocked(m_build_id);
        }
        else
        {
            base.OnClick3D(obj);
        }
    }

    /// <summary>Opens the building's screen.</summary>
    public override void ShowMenuBtn()
    {
        base.ShowMenuBtn();
        if (!CheckUnlocked(m_build_id))
            return;
        switch (m_build_id)
        {
            case EnumBuildName.Diamond_factory:
                UIMgr.instance.ShowMessage("castle_tips13");
                break;
            case EnumBuildName.War_chariot:
                UIHeroReset.Show();
                break;
            case EnumBuildName.Boat:
                UIShipShop.Show();
                break;
            case EnumBuildName.TransormLab:
                UIAlchemy.Show();
                break;
            case EnumBuildName.Soldiers_Cave:
                UIRefugeBuildingInfo.Show(SlotId);
                break;
            case HouseOfLove:
                OpenSearch();
                break;
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        RefreshOnData(SearchCountPath);
        RefreshOnRedPoints(BoatRedPointKey);
    }

    protected override void ShowTips()
    {
        var isSearchOpen = m_build_id == HouseOfLove && Features.CheckFeatureIsUnlock(EnumBuildName.Manor);
        ShowTip("TipBg", isSearchOpen && LoverController.Instance.GetCurFind() > 0 ? "search" : null, OpenSearch);
        ShowTip(CollectTip, m_build_id == EnumBuildName.Boat && RedPoints.IsNeedHandle(BoatRedPointKey) ? "shop" : null,
            UIShipShop.Show);
        // Animates the diamond factory's glow only in the flat city, because the 3D model glows by itself.
        if (m_build_id == EnumBuildName.Diamond_factory && FlatIcon != null
            && GetOrCreateSign("EffectAnim", "pos_city_menu")?.GetComponentInChildren<BuildingSpriteAnimation>() is
                { m_state: BuildingSpriteAnimation.State.End } glow)
            glow.StartAnim("B12_effect_", 1, 6, true, false, null, 0.125f);
    }

    private static void OpenSearch() => UIFunctionButton.OpenWindow(EnumBuildName.Manor, null);
}
