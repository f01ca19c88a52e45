namespace Movra.Game;

// The signs over a slot: name, level, progress bar, lock and bubbles. Each sign is created when it is first needed,
// because most slots never show most of them.
public partial class SceneItem
{
    private const string UpgradeIcon = "image_shengjijiantou";
    private const int MaxLevelWithoutStars = 30;

    private SceneObject? m_signs;

    /// <summary>The object that contains the slot's signs, or null while the screen with the signs is closed.</summary>
    public SceneObject? ui_target
    {
        get
        {
            if (FlatIcon != null)
                return Object;
            // Looks up the object again if it is inactive or being destroyed, because a hidden screen may be destroyed
            // within this frame.
            if (m_signs is not { IsBeingDestroyed: false, ActiveInHierarchy: true })
                m_signs = UIZhuCheng.FindSlotSigns(SlotId);
            return m_signs is { ActiveInHierarchy: true } ? m_signs : null;
        }
    }

    /// <summary>
    /// Whether the building has earned a star that the player still has to confirm. Until then, other bubbles are
    /// hidden.
    /// </summary>
    protected bool m_starUpTipActive => m_data?.GetInt("tips") > 0 && !isPlayUpgradeAnim;

    /// <summary>
    /// Returns the sign with the given name and creates it if necessary. Returns null while the screen with the signs
    /// is closed.
    /// </summary>
    /// <param name="anchor">The child of the slot that marks the position of the sign.</param>
    internal SceneObject? GetOrCreateSign(string name, string anchor)
    {
        if (ui_target is not { } signs)
            return null;
        if (signs.Find(name) is { } existing)
            return existing;
        var sign = CreateSign(signs, name, name);
        if (FlatIcon != null)
            sign.Transform.LocalPosition = Object.Need(anchor).Transform.LocalPosition;
        else
            sign.Need<XUpdate3DPosToUI>().SetTarget(Object.Find(anchor));
        return sign;
    }

    /// <summary>
    /// Returns what the progress bar shows while the building isn't being upgraded; null hides the bar.
    /// </summary>
    protected virtual BuildingProgress? GetProgress() => null;

    /// <summary>
    /// Shows or hides the bubbles of this kind of building with <see cref="ShowTip"/>. Also called for empty slots.
    /// </summary>
    protected virtual void ShowTips()
    {
    }

    /// <summary>Shows or hides a bubble over the building. Several bubbles are placed side by side.</summary>
    /// <param name="icon">The sprite in the bubble; null hides the bubble.</param>
    protected SceneObject? ShowTip(string name, string? icon, Action onTap)
    {
        var bubble = FindTip(name);
        if (icon is null || !IsBuilt)
        {
            bubble?.SetActive(false);
            return null;
        }
        if (GetOrCreateSign("top", "pos_top_ui") is not { } top)
            return null;
        var isNew = bubble is not { ActiveSelf: true };
        bubble ??= CreateSign(top.Need("tips"), "bubble", name);
        bubble.SetActive(true);
        bubble.GetWidget<Sprite>("icon").SetSpriteName(icon);
        bubble.SetListener(onTap);
        if (isNew)
            bubble.Need<ScaleTween>().Restart();
        return bubble;
    }

    protected SceneObject? FindTip(string name) => ui_target?.Find("top")?.Need("tips").Find(name);

    private static SceneObject CreateSign(SceneObject parent, string template, string name)
    {
        var sign = GlobalManager.CreateTemplate(parent, "signs/" + template)!;
        sign.SetLayerRecursively(parent.Layer);
        sign.Name = name;
        return sign;
    }

    private SceneObject? ShowSign(string name, string anchor, bool isShown)
    {
        var sign = isShown ? GetOrCreateSign(name, anchor) : ui_target?.Find(name);
        sign?.SetActive(isShown);
        return isShown ? sign : null;
    }

    private void ShowProgress(BuildingProgress? progress)
    {
        var secondsLeft = (progress?.EndTime ?? 0) - Now;
        if (ShowSign("build_progress", "pos_city_menu", secondsLeft > 0) is not { } bar)
            return;
        bar.GetWidget<Sprite>("icon").SetSpriteName(progress!.Icon);
        bar.GetWidget<XProgressSlideBar>("timeProgress")
            .StartProgress(secondsLeft, Math.Max(secondsLeft, progress.Duration), false);
        bar.GetWidget<XCountdown>("xcountDown")
            .StartCountdown(secondsLeft, XCountdown.GetModeBySeconds(secondsLeft), Refresh, false);
    }

    private void ShowSigns()
    {
        ShowSign("plot", "pos_city_ui", !IsBuilt && IsCastleHighEnough && m_zubCityCtrl.isUnlockBuilding(SlotId))
            ?.SetListener(OnClick, "NULL");
        // Empty slots only show a padlock if the next castle level unlocks them. Otherwise padlocks would cover the
        // whole landscape.
        var isLocked = IsBuilt
            ? !Features.CheckFeatureIsUnlock(m_build_id)
            : NeededCastleLevel == m_zubCityCtrl.castleLevel + 1;
        if (ShowSign("block_lock", "pos_city_ui", isLocked) is { } padlock)
            padlock.GetWidget<Label>("lock_lv").Text = IsBuilt ? "" : NumberFormat.ToInvariant(NeededCastleLevel);
        if (ShowSign("bottomInfo", "buttom_tip_pos", IsBuilt) is not { } info)
            return;
        info.SetListener(OnClick, "NULL");
        info.Need("seal").SetActive(!isLocked && ZubCityController.GetDetailScreen(m_build_id) is not null);
        info.GetWidget<Label>("level").Text = LevelText();
        info.Need("level_up").SetActive(MeetsUpgradeConditions());
        info.GetWidget<Label>("name").Text = BuildingScreens.Title(m_build_id);
        info.Need("plate").SetActive(UIZhuCheng.ShowsNames || FlatIcon != null);
    }

    /// <summary>
    /// Whether the building can be upgraded as soon as the player has the resources, the items and a free builder.
    /// </summary>
    private bool MeetsUpgradeConditions() => !isPlayUpgradeAnim
        && ZubCityController.GetBuildingCfg(m_build_id, m_build_lv + 1) is { } next
        && m_zubCityCtrl.CheckLordLvCondition(next, out _) && m_zubCityCtrl.CheckBuildCondition(next, out _);

    /// <summary>
    /// Returns the building's level up to level 30. Above that, returns its number of confirmed stars.
    /// </summary>
    private string LevelText()
    {
        var unconfirmedLevel = m_data?.GetInt("tips") ?? 0;
        return NumberFormat.ToInvariant(m_build_lv <= MaxLevelWithoutStars
            ? m_build_lv
            : unconfirmedLevel >= 1 ? (unconfirmedLevel - 40) / 10 : (m_build_lv - MaxLevelWithoutStars) / 10);
    }

    private void OpenStarConfirmation() => UIBuildingUpgradeStar.Show(m_build_lv, SlotId, m_build_id, null);

    /// <param name="EndTime">The server time at which the bar is full.</param>
    /// <param name="Duration">The total duration in seconds.</param>
    protected sealed record BuildingProgress(string Icon, int EndTime, int Duration);
}
