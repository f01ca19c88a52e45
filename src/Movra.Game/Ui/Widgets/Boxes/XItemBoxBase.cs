namespace Movra.Game;

/// <summary>
/// Base of <see cref="XZubViewBox"/> and <see cref="XZubViewBox2"/>. They show an item, hero, skill or amount in a
/// frame for its quality, and a tip when clicked. Set flags such as <see cref="showTip"/> before filling the box.
/// Filling it clears the previous content but keeps the flags.
/// </summary>
public abstract partial class XItemBoxBase : XIconBoxBase
{
    protected const string UnknownItemIcon = "COMMONITEM";

    /// <summary>The frames of items by quality, from 0 to 7.</summary>
    public static readonly IReadOnlyList<string> s_itemQualityBg =
        ["image_80_hui", "image_80_hui", "image_80_lv", "image_80_lan", "image_80_zi", "image_80_huang",
            "image_80_hong", "image_80_zi"];

    /// <summary>The colour tags of item names by quality, from 0 to 6.</summary>
    public static readonly IReadOnlyList<string> s_itemQualityName =
        ["[FFFFFF]", "[FFFFFF]", "[36A756]", "[0096FF]", "[B400FF]", "[FFC800]", "[C83B3B]"];

    /// <summary>The frames of heroes by quality, from 0 to 6.</summary>
    public static readonly IReadOnlyList<string> s_heroQualityBorder =
        [.. Enumerable.Range(0, 7).Select(static quality => $"hero_quality_border_{quality}")];

    private bool m_hasTipHandler;
    private string? m_templateBorder;

    /// <summary>Whether a click shows a tip about the content.</summary>
    public bool showTip { get; set; } = true;

    /// <summary>
    /// Whether heroes show the icon of their type (strength, intelligence or agility) and their level.
    /// </summary>
    public bool showTalent { get; set; }

    /// <summary>The parent of the labels in the corners.</summary>
    public SceneObject? Text => GetCachedChild(ref field, "Text");

    public SceneObject? Lbl => GetCachedChild(ref field, "Text/Lbl");

    public SceneObject? LblBg => GetCachedChild(ref field, "Text/LblBg");

    /// <summary>The label in the upper left corner.</summary>
    public SceneObject? TLLbl => GetCachedChild(ref field, "Text/TLLbl");

    /// <summary>The label in the middle of the upper edge.</summary>
    public SceneObject? TMLLbl => GetCachedChild(ref field, "Text/TMLbl");

    public SceneObject? TMLblBg => GetCachedChild(ref field, "Text/TMLblBg");

    public SceneObject? TopLeftImg => GetCachedChild(ref field, "TopLeftImg");

    public SceneObject? TopRightImg => GetCachedChild(ref field, "TopRightImg");

    public SceneObject? Military => GetCachedChild(ref field, "military");

    public SceneObject? info => GetCachedChild(ref field, "info");

    public Sprite? tip => FindWidget<Sprite>("tip");

    public virtual void Clear()
    {
        Text?.SetActive(false);
        Military?.SetActive(false);
        info?.SetActive(false);
        SetIconGray(false);
        icon?.SetActive(false);
        TopLeftImg?.SetActive(false);
        TopRightImg?.SetActive(false);
        SetText(Lbl, "");
        SetText(TLLbl, "");
        TMLblBg?.SetActive(false);
        TMLLbl?.SetActive(false);
        ClearListener();
        if (border?.GetComponent<Sprite>() is { } frame)
            frame.SetSpriteName(m_templateBorder ??= frame.Image);
        SetBgSpriteByQuality(0);
        SetStar(0);
    }

    public void Reset() => Clear();

    public override void SetGray(bool isGray)
    {
        if (isGray)
            SetBg(s_itemQualityBg[1]);
        base.SetGray(isGray);
    }

    /// <summary>Sets the sprite that frames a hero or grey content.</summary>
    public abstract void SetBg(string spriteName);

    /// <summary>Returns the frame for a quality. Qualities outside the table get the nearest frame.</summary>
    public static string GetQualityFrame(int quality) =>
        s_itemQualityBg[Math.Clamp(quality, 0, s_itemQualityBg.Count - 1)];

    public void SetBgSpriteByQuality(int quality) => SetFrame(GetQualityFrame(quality));

    public Label? SetLblText(string text) => ShowCornerLabel(Lbl, LblBg, text);

    public Label? SetTMLblText(string text) => ShowCornerLabel(TMLLbl, TMLblBg, text);

    public Label? SetTLLblText(string text) => ShowCornerLabel(TLLbl, null, text);

    public void SetLblBg(bool isShow) => LblBg?.SetActive(isShow);

    /// <summary>Shows or hides the tick for something done or claimed.</summary>
    public void SetTick(bool isTick)
    {
        if (isTick)
            SetTopRightImg("icon_tick");
        else
            TopRightImg?.SetActive(false);
    }

    /// <summary>Shows or hides the sprite "tip".</summary>
    public void ShowTip(bool isShow) => tip?.Object.SetActive(isShow);

    /// <summary>Turns off the tips for all content that is set after this call.</summary>
    public void CloseSkillTip() => showTip = false;

    /// <summary>
    /// Sets a click handler that selects this box and then runs the callback. Call this after filling the box, because
    /// filling can replace the handler.
    /// </summary>
    public void SetListener(JsonTree userdata, UIEventCallback cb)
    {
        m_hasTipHandler = false;
        Object.SetListener(() =>
        {
            Select();
            cb(userdata);
        });
    }

    public abstract void ClearListener();

    /// <summary>Shows a sprite as the icon.</summary>
    protected abstract void ShowIcon(string spriteName);

    protected abstract void SetFrame(string spriteName);

    /// <summary>Selects this box, and deselects the previous box of the same class.</summary>
    protected abstract void Select();

    /// <summary>Moves the highlight from the previously selected box to the new one.</summary>
    protected static void Select<T>(ref T? current, T? box) where T : XItemBoxBase
    {
        if (current != null)
            current.FindChild("selected")?.SetActive(false);
        current = box;
        if (box != null)
            box.FindChild("selected")?.SetActive(true);
    }

    protected void SetTopLeftImg(string spriteName) => ShowImage(TopLeftImg, spriteName);

    protected void SetTopRightImg(string spriteName) => ShowImage(TopRightImg, spriteName);

    protected void ShowTipOnClick(Action<JsonTree> show, JsonTree content)
    {
        if (!showTip)
            return;
        Object.SetListener(() => show(content));
        m_hasTipHandler = true;
    }

    /// <summary>Removes the click handler that shows a tip, but keeps a handler that a screen has set.</summary>
    protected void RemoveTip()
    {
        if (m_hasTipHandler)
            Object.SetListener(null);
        m_hasTipHandler = false;
    }

    private Label? ShowCornerLabel(SceneObject? labelObject, SceneObject? background, string text)
    {
        if (labelObject != null)
            Text?.SetActive(true);
        return ShowLabel(labelObject, background, text);
    }
}
