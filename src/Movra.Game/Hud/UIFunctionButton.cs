namespace Movra.Game;

/// <summary>An entrance on the main screen: a button that represents a feature and opens its screen.</summary>
public partial class UIFunctionButton : XUIBehaviour
{
    /// <summary>The downloaded atlas with the icons and names of festivals.</summary>
    private const string ThemeAtlas = "atlases/ThemeAtlas";

    private const int BottomIconSize = 76;
    private const int SideIconSize = 55;

    /// <summary>
    /// The badge's normal sprite and position, while <see cref="ShowIdleBuilder"/> replaces them; otherwise null.
    /// </summary>
    private (string Image, Vector3 Position)? m_normalBadge;

    /// <summary>The id of the feature.</summary>
    public string m_id { get; private set; } = "";

    private Sprite? Icon => FindWidget<Sprite>("Icon");

    private Sprite? IconName => FindWidget<Sprite>("IconName");

    private static FeatureController Features => GlobalManager.main_actor!.GetFeatureController();

    public void SetButton(string id, UIdir dir)
    {
        m_id = id;
        Object.Name = id;
        RestoreRedPoint();
        ShowRedPoint(false);
        ShowRedNum(0);
        var cfg = Features.GetFeatureCfg(id) ?? JsonTree.Empty;
        if (id != "THEME_ACTIVITY")
            SetIconAndName(id, cfg);
        else if (!SetThemeIconAndName())
            return;
        if (Icon is { } icon)
            icon.Width = icon.Height = dir == UIdir.BOTTOM ? BottomIconSize : SideIconSize;
        GuideActionManager.ForceAddClickRect("btn_" + id, Object);
        UpdateLock();
        xSubObject("Icon").SetListener(() => OpenWindow(m_id, null));
        SetActiveTime(0, null);
    }

    public void UpdateLock() => Object.GetComponent<XLockMark>()?.isLocked = !Features.CheckFeatureIsUnlock(m_id);

    /// <summary>Shows or hides the badge. A locked feature never has one.</summary>
    public void ShowRedPoint(bool show) => Object.SetGuidePoint(show && Features.CheckFeatureIsUnlock(m_id));

    /// <summary>
    /// Replaces the badge with a rising "z", which means that a builder is idle. <see cref="SetButton"/> restores the
    /// badge.
    /// </summary>
    public void ShowIdleBuilder()
    {
        if (FindWidget<Sprite>("point") is not { } point)
            return;
        m_normalBadge ??= (point.Image, point.Transform.LocalPosition);
        ShowRedPoint(true);
        point.SetSpriteName("image_z");
        point.Transform.LocalPosition = new Vector3(21, 1, 0);
        PositionTween.Begin(point.Object, 2, new Vector3(31, 11, 0)).Repeat = TweenRepeat.Loop;
    }

    public void ShowRedNum(int count)
    {
        FindChild("numPoint")?.SetActive(count > 0);
        if (count > 0)
            xLabel("PointValue").SetInt(count);
    }

    /// <summary>Changes the icon, including the sprites for all states of its button.</summary>
    public void SetIcon(string sprite)
    {
        Icon.SetSpriteName(sprite);
        xButton("Icon").SetButtonSpriteName(sprite);
    }

    public void SetBg(string sprite) => xWidget<Sprite>("Bg").SetSpriteName(sprite);

    public void SetBgSize(int size)
    {
        if (FindWidget<Sprite>("Bg") is { } bg)
            (bg.Width, bg.Height) = (size, size);
    }

    public void SetTimeBg(string sprite) => xWidget<Sprite>("BG").SetSpriteName(sprite);

    public void ShowBg(bool show) => FindChild("Bg")?.SetActive(show);

    public void ShowIconName(bool show)
    {
        FindChild("IconName")?.SetActive(show);
        FindWidget<Sprite>("plate")?.Enabled = show;
    }

    public void ShowTxtName(bool show) => FindChild("LabName")?.SetActive(show);

    /// <summary>Shows a countdown below the icon, or hides it if no time is left.</summary>
    public void SetActiveTime(int sec, StdCallbackFunc? cb)
    {
        if (FindChild("ActiveTime") is not { } block)
            return;
        block.SetActive(sec >= 1);
        if (sec >= 1)
            FindWidget<XCountdown>("time")?.StartCountdown(sec, XCountdown.GetModeBySeconds(sec), cb);
        else
            FindWidget<XCountdown>("time")?.StopCountDown();
    }

    private void RestoreRedPoint()
    {
        if (m_normalBadge is not var (image, position) || FindWidget<Sprite>("point") is not { } point)
            return;
        m_normalBadge = null;
        point.Object.Need<PositionTween>().Enabled = false;
        point.SetSpriteName(image);
        point.Transform.LocalPosition = position;
    }

    private void SetIconAndName(string id, JsonTree cfg)
    {
        SetIcon(cfg.GetString("icon"));
        var name = id is "GIFT" or "BACK" or "CROSS_TIME" ? ""
            : id == "GROWTH_FUND2" && GlobalManager.main_actor!.GetPropController().GetInt("growthFund.canGetFree") == 1
                ? "word_SuperPackage"
            : cfg.GetString("name");
        ShowIconName(name != "");
        if (name != "" && FindWidget<UILocalizeSprite>("IconName") is { } text)
            (text.key, text.Enabled) = (name, true);
    }

    /// <summary>Shows the icon and name of the current festival. Returns false if there is none.</summary>
    private bool SetThemeIconAndName()
    {
        var theme = GlobalManager.main_actor!.GetPropController().GetString("themeActivity.theme_id");
        if (theme == "")
        {
            Log.Error("themeActivity.theme_item_id is null");
            return false;
        }
        Icon?.SetBundleSpriteName("btn_" + theme, ThemeAtlas, "btn_tongyongzhutirukou", FindWidget<Button>("Icon"));
        ShowIconName(true);
        if (FindWidget<UILocalizeSprite>("IconName") is { } text)
            text.Enabled = false;
        IconName?.SetBundleLangSprite("word_" + theme, ThemeAtlas, "word_ThemeA", keep_sclae: true);
        return true;
    }
}
