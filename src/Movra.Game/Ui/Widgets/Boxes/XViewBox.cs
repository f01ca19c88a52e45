namespace Movra.Game;

/// <summary>
/// A box for anything that has an icon, with a frame for its quality. Set flags such as <see cref="showTip"/> before
/// filling the box. Most methods that fill the box clear its previous content first; the flags stay. Children that a
/// template lacks are skipped.
/// </summary>
public partial class XViewBox : XIconBoxBase
{
    private Sprite? m_glow;
    private string m_glowName = "";
    private string? m_templateBg;
    private bool m_showTip = true;

    /// <summary>The parts of the box that <see cref="Clear"/> keeps.</summary>
    [Flags]
    public enum CLEAR_FLAG
    {
        NONE = 0,
        SKIP_TEXT = 16,
    }

    public CLEAR_FLAG clear_flag { get; set; }

    /// <summary>Whether heroes show their level.</summary>
    public bool showLevel { get; set; } = true;

    /// <summary>Whether the tip about an item lists the heroes that can use it.</summary>
    public bool showCanUseHero { get; set; }

    /// <summary>Whether the content reacts to touches, with a tip or a sound.</summary>
    public bool showTip
    {
        get => m_showTip;
        set
        {
            m_showTip = value;
            if (Object != null)
                Object.ClearPressListener();
        }
    }

    public SceneObject? selected => GetCachedChild(ref field, "selected");

    public SceneObject? nameText => GetCachedChild(ref field, "name");

    public SceneObject? numText => FindChild("num");

    public SceneObject? soldierQulity => GetCachedChild(ref field, "SoldierQulity");

    // The labels and their backgrounds. "lb" stands for the left bottom corner, "rt" for the right top corner.
    public SceneObject? lbLbl => GetCachedChild(ref field, "Text/LbLbl");

    public SceneObject? lbBg => GetCachedChild(ref field, "Text/LbBg");

    public SceneObject? ltLbl => GetCachedChild(ref field, "Text/LtLbl");

    public SceneObject? ltBg => GetCachedChild(ref field, "Text/LtBg");

    public SceneObject? rtLbl => GetCachedChild(ref field, "Text/RtLbl");

    public SceneObject? rtBg => GetCachedChild(ref field, "Text/RtBg");

    public SceneObject? rbLbl => GetCachedChild(ref field, "Text/RbLbl");

    public SceneObject? rbBg => GetCachedChild(ref field, "Text/RbBg");

    public SceneObject? topLbl => GetCachedChild(ref field, "Text/TopLbl");

    public SceneObject? topLblBg => GetCachedChild(ref field, "Text/TopLblBg");

    public SceneObject? midLbl => GetCachedChild(ref field, "Text/MidLbl");

    public SceneObject? midLblBg => GetCachedChild(ref field, "Text/MidLblBg");

    public SceneObject? bottomLbl => GetCachedChild(ref field, "Text/BottomLbl");

    public SceneObject? bottomLblBg => GetCachedChild(ref field, "Text/BottomLblBg");

    public SceneObject? starLevel => GetCachedChild(ref field, "StarLevel");

    public SceneObject? frontImg => GetCachedChild(ref field, "FrontImg");

    /// <summary>Empties the box, but keeps the click handler set with <see cref="SetListener"/>.</summary>
    public void Clear()
    {
        if (m_templateBg is not null)
            SetBgSprite(m_templateBg);
        SetIconGray(false);
        border?.SetActive(false);
        icon?.SetActive(false);
        frontImg?.SetActive(false);
        if (!clear_flag.HasFlag(CLEAR_FLAG.SKIP_TEXT))
            HideChildren("Text");
        starLevel?.SetActive(false);
        HideChildren("Img");
        Object.FindSubObject("Star")?.SetActive(false);
        Object.FindSubObject("SuperScript")?.SetActive(false);
        Object.FindSubObject("Friend")?.SetActive(false);
        SetEnable(true);
        EndCD();
        EndGlow();
        SetSelected(false);
        ClearListener();
    }

    /// <summary>Shows a sprite as the icon. An empty name changes nothing.</summary>
    public void SetIcon(string spriteName)
    {
        if (string.IsNullOrEmpty(spriteName))
            return;
        ShowIcon(true);
        DrawIcon(XStyleMgr.instance.GetAtlas(spriteName), spriteName, fit: false, forceRedraw: false);
    }

    public void ShowIcon(bool show) => icon?.SetActive(show);

    /// <summary>Sets the sprite of the box itself. <see cref="Clear"/> restores the template's sprite.</summary>
    public void SetBg(string spriteName)
    {
        m_templateBg ??= Object.GetComponent<Sprite>()?.Image;
        SetBgSprite(spriteName);
    }

    public void SetFrontImg(string spriteName) => ShowImage(frontImg, spriteName);

    public void SetLock(bool isShown) => ShowOrHideImage(frontImg, isShown, "Icon_Lock2");

    public void SetTick(bool isShown) => ShowOrHideImage(frontImg, isShown, "icon_tick");

    public void SetLtImg(string name) => ShowImage(Object.FindSubObject("Img/LtImg"), name);

    public void SetRtImg(string name) => ShowImage(Object.FindSubObject("Img/RtImg"), name);

    public void SetLbImg(string name) => ShowImage(Object.FindSubObject("Img/LbImg"), name);

    public void SetRbImg(string name) => ShowImage(Object.FindSubObject("Img/RbImg"), name);

    public void SetRTPlus(bool isShown) => ShowOrHideImage(Object.FindSubObject("Img/RtImg"), isShown, "Button_Plus_3");

    public void SetRTPlusGray(bool isShown) =>
        ShowOrHideImage(Object.FindSubObject("Img/RtImg"), isShown, "Button_Plus_3_Gray");

    public Label? SetLbText(string text) => ShowLabel(lbLbl, lbBg, text);

    public Label? SetLtText(string text) => ShowLabel(ltLbl, ltBg, text);

    public Label? SetRbText(string text) => ShowLabel(rbLbl, rbBg, text);

    public Label? SetRtText(string text) => ShowLabel(rtLbl, rtBg, text);

    public Label? SetTopText(string text) => ShowLabel(topLbl, topLblBg, text);

    public Label? SetMidText(string text) => ShowLabel(midLbl, midLblBg, text);

    public Label? SetBottomText(string text) => ShowLabel(bottomLbl, bottomLblBg, text);

    public void SetLbText(string text, string bgName) => ShowLabel(lbLbl, lbBg, text, bgName);

    public void SetLtText(string text, string bgName) => ShowLabel(ltLbl, ltBg, text, bgName);

    public void SetRbText(string text, string bgName) => ShowLabel(rbLbl, rbBg, text, bgName);

    public void SetRtText(string text, string bgName) => ShowLabel(rtLbl, rtBg, text, bgName);

    /// <summary>Shows the localised text of a key as the name. An empty key changes nothing.</summary>
    public void SetName(string nameKey)
    {
        if (!string.IsNullOrEmpty(nameKey))
            SetText(nameText, Localization.Get(nameKey));
    }

    public void SetNum(string textKey) => SetText(numText, Localization.Get(textKey));

    public void SetQulity(string quality) =>
        SetText(soldierQulity, string.IsNullOrEmpty(quality) ? "" : Localization.Get("TroopsUp_num_" + quality));

    /// <summary>Shows the row of stars, with full stars up to the given level.</summary>
    public void SetStarLevel(int level, string starSpriteName = "")
    {
        if (starLevel is not { } row)
            return;
        row.SetActive(true);
        if (row.GetComponent<XStarLevel>() is not { } stars)
            return;
        if (starSpriteName.Length > 0)
            stars.SetStarSpriteName(starSpriteName);
        stars.SetStarLevel(level);
    }

    public void SetEnable(bool isEnabled)
    {
        if (button is { } boxButton)
            boxButton.Enabled = isEnabled;
    }

    public void SetSelected(bool isSelected) => selected?.SetActive(isSelected);

    public void SetGuidePoint(bool isShown) => Object.SetGuidePoint(isShown);

    /// <summary>
    /// Sets the click handler. The handler stays when the content changes, unless the new content shows a tip on a
    /// click.
    /// </summary>
    public void SetListener(JsonTree userdata, UIEventCallback cb) => Object.SetListener(() => cb(userdata));

    /// <summary>
    /// Calls the handlers in the button's own list, but not the handler set with <see cref="SetListener"/>.
    /// </summary>
    public void TriggerListener()
    {
        foreach (var handler in button?.Handlers.ToArray() ?? [])
            handler();
    }

    public void ClearListener()
    {
        button.ClearListener();
        Object.ClearPressListener();
    }

    /// <summary>Shows a countdown in front of the icon.</summary>
    public void StartCD(int seconds, XCountdown.MODE mode)
    {
        if (Object.FindSubObject("cd") is not { } cd)
            return;
        cd.SetActive(true);
        cd.GetComponentInChildren<XCountdown>()?.StartCountdown(seconds, mode, EndCD, true, "636363");
    }

    public void EndCD()
    {
        if (Object.FindSubObject("cd") is not { ActiveSelf: true } cd)
            return;
        cd.GetComponentInChildren<XCountdown>()?.StopCountDown();
        cd.SetActive(false);
    }

    /// <summary>Shows a glow in front of the box, created from the template with the given name.</summary>
    public void StartGlow(string template)
    {
        if (template != m_glowName || m_glow == null)
        {
            if (m_glow != null)
                Destroy(m_glow.Object);
            m_glowName = template;
            var depth = WidgetTree.GetNextDepth(Object);
            m_glow = XStyleMgr.instance.AddWidget<Sprite>(Object, template);
            if (m_glow != null)
                m_glow.Depth = depth;
        }
        if (m_glow != null)
            m_glow.Object.SetActive(true);
    }

    public void EndGlow()
    {
        if (m_glow != null)
            m_glow.Object.SetActive(false);
    }

    private static void ShowOrHideImage(SceneObject? child, bool isShown, string spriteName)
    {
        if (isShown)
            ShowImage(child, spriteName);
        else
            child?.SetActive(false);
    }

    private static void ShowLabel(SceneObject? label, SceneObject? background, string text, string backgroundSprite)
    {
        if (ShowLabel(label, background, text) is not null)
            SetSprite(background, backgroundSprite);
    }

    private void SetBgSprite(string spriteName)
    {
        SetSprite(Object, spriteName);
        button.SetButtonSpriteName(spriteName);
    }

    private void HideChildren(string name)
    {
        if (Object.FindSubObject(name) is not { } group)
            return;
        foreach (var child in group.Children)
            child.SetActive(false);
    }
}
