namespace Movra.Game;

// What stands written at a slot. Signs are made when they are first needed: most slots never show most of them.
public partial class SceneItem
{
    private const string UpgradeIcon = "image_shengjijiantou";
    private const int LastPlainLevel = 30;

    private SceneObject? m_element;

    /// <summary>What holds the slot's signs; null while the screen that has them is closed.</summary>
    public SceneObject? ui_target
    {
        get
        {
            if (FlatIcon != null)
                return Object;
            // That of a hidden screen may go with it in this very frame.
            if (m_element is not { IsDying: false, ActiveInHierarchy: true })
                m_element = UIZhuCheng.ElementOf(Idu);
            return m_element is { ActiveInHierarchy: true } ? m_element : null;
        }
    }

    /// <summary>A star waits to be confirmed; other tips give way to that.</summary>
    protected bool m_starUpTipActive => m_data?.GetInt("tips") > 0 && !isPlayUpgradeAnim;

    /// <summary>The sign of a name, made if need be.</summary>
    /// <param name="anchor">The slot's child at which it stands.</param>
    internal SceneObject? Sign(string name, string anchor)
    {
        if (ui_target is not { } element)
            return null;
        if (element.Find(name) is { } known)
            return known;
        var sign = MakeSign(element, name, name);
        if (FlatIcon != null)
            sign.Transform.LocalPosition = Object.Need(anchor).Transform.LocalPosition;
        else
            sign.Need<XUpdate3DPosToUI>().SetTarget(Object.Find(anchor));
        return sign;
    }

    /// <summary>The work that the bar shows while the building isn't being raised.</summary>
    protected virtual Work? RunningWork() => null;

    /// <summary>Shows or hides the kind's bubbles by <see cref="ShowTip"/>. Empty slots are asked too.</summary>
    protected virtual void ShowTips()
    {
    }

    /// <summary>A bubble over the building; several stand side by side.</summary>
    /// <param name="icon">Null hides it.</param>
    protected SceneObject? ShowTip(string name, string? icon, Action tap)
    {
        var bubble = FindTip(name);
        if (icon is null || !IsBuilt)
        {
            bubble?.SetActive(false);
            return null;
        }
        if (Sign("top", "pos_top_ui") is not { } top)
            return null;
        var isNew = bubble is not { ActiveSelf: true };
        bubble ??= MakeSign(top.Need("tips"), "bubble", name);
        bubble.SetActive(true);
        bubble.GetWidget<Sprite>("icon").SetSpriteName(icon);
        bubble.SetListener(tap);
        if (isNew)
            bubble.Need<ScaleTween>().Restart();
        return bubble;
    }

    protected SceneObject? FindTip(string name) => ui_target?.Find("top")?.Need("tips").Find(name);

    private static SceneObject MakeSign(SceneObject parent, string pattern, string name)
    {
        var sign = GlobalManager.CreateTemplate(parent, "signs/" + pattern)!;
        sign.SetLayerRecursively(parent.Layer);
        sign.Name = name;
        return sign;
    }

    private SceneObject? ShowSign(string name, string anchor, bool isShown)
    {
        var sign = isShown ? Sign(name, anchor) : ui_target?.Find(name);
        sign?.SetActive(isShown);
        return isShown ? sign : null;
    }

    private void ShowProgress(Work? work)
    {
        var left = (work?.End ?? 0) - Now;
        if (ShowSign("build_progress", "pos_city_menu", left > 0) is not { } bar)
            return;
        bar.GetWidget<Sprite>("icon").SetSpriteName(work!.Icon);
        bar.GetWidget<XProgressSlideBar>("timeProgress").StartProgress(left, Math.Max(left, work.Seconds), false);
        bar.GetWidget<XCountdown>("xcountDown").StartCountdown(left, XCountdown.GetModeBySeconds(left), Refresh, false);
    }

    private void ShowSigns()
    {
        ShowSign("plot", "pos_city_ui", !IsBuilt && IsOpen && m_zubCityCtrl.isUnlockBuilding(Idu));
        // Only what the castle's next level opens has a lock: one on every wood would bury the land.
        var isLocked = IsBuilt
            ? !Features.CheckFeatureIsUnlock(m_build_id)
            : NeededCastle == m_zubCityCtrl.castleLevel + 1;
        if (ShowSign("block_lock", "pos_city_ui", isLocked) is { } padlock)
            padlock.GetWidget<Label>("lock_lv").Text = IsBuilt ? "" : NumberFormat.Key(NeededCastle);
        if (ShowSign("bottomInfo", "buttom_tip_pos", IsBuilt) is not { } info)
            return;
        info.Need("seal").SetActive(!isLocked && ZubCityController.DetailsOf(m_build_id) is not null);
        info.GetWidget<Label>("level").Text = LevelText();
        info.Need("level_up").SetActive(CanRise());
        info.GetWidget<Label>("name").Text = BuildingScreens.Title(m_build_id);
        info.Need("plate").SetActive(UIZhuCheng.ShowsNames || FlatIcon != null);
    }

    /// <summary>Whether nothing but goods is needed for the next level.</summary>
    private bool CanRise() => !isPlayUpgradeAnim
        && ZubCityController.GetBuildingCfg(m_build_id, m_build_lv + 1) is { } next
        && m_zubCityCtrl.CheckLordLvCondition(next, out _) && m_zubCityCtrl.CheckBuildCondition(next, out _);

    /// <summary>The level; beyond the plain ones the number of stars.</summary>
    private string LevelText()
    {
        var tips = m_data?.GetInt("tips") ?? 0;
        return NumberFormat.Key(m_build_lv <= LastPlainLevel
            ? m_build_lv
            : tips >= 1 ? (tips - 40) / 10 : (m_build_lv - LastPlainLevel) / 10);
    }

    private void OpenStarUp() => UIBuildingUpgradeStar.Show(m_build_lv, Idu, m_build_id, null);

    /// <param name="End">By the server's clock.</param>
    /// <param name="Seconds">Of all of it.</param>
    protected sealed record Work(string Icon, int End, int Seconds);
}
