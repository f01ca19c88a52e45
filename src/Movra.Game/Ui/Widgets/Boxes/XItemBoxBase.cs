namespace Movra.Game;

/// <summary>
/// Base of both styles of item boxes. They show an item, hero, skill or amount in a frame for its quality, and a tip
/// when clicked. Set flags such as <see cref="showTip"/> before filling the box. Filling it clears the previous content
/// but keeps the flags.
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

    private bool m_hasTip;
    private string? m_templateBorder;

    /// <summary>Whether a click shows a tip about the content.</summary>
    public bool showTip { get; set; } = true;

    /// <summary>Whether heroes show their kind of troops in a corner.</summary>
    public bool showTalent { get; set; }

    /// <summary>The parent of the labels in the corners.</summary>
    public SceneObject? Text => Child(ref field, "Text");

    public SceneObject? Lbl => Child(ref field, "Text/Lbl");

    public SceneObject? LblBg => Child(ref field, "Text/LblBg");

    public SceneObject? TLLbl => Child(ref field, "Text/TLLbl");

    public SceneObject? TMLLbl => Child(ref field, "Text/TMLbl");

    public SceneObject? TMLblBg => Child(ref field, "Text/TMLblBg");

    public SceneObject? TopLeftImg => Child(ref field, "TopLeftImg");

    public SceneObject? TopRightImg => Child(ref field, "TopRightImg");

    public SceneObject? Military => Child(ref field, "military");

    public SceneObject? info => Child(ref field, "info");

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

    public override void SetGray(bool b)
    {
        if (b)
            SetBg(s_itemQualityBg[1]);
        base.SetGray(b);
    }

    /// <summary>Sets the frame of a hero's box or of a grey box.</summary>
    public abstract void SetBg(string spriteName);

    /// <summary>Returns the frame for a quality. Qualities outside the table get the nearest frame.</summary>
    public static string QualityBg(int quality) => s_itemQualityBg[Math.Clamp(quality, 0, s_itemQualityBg.Count - 1)];

    public void SetBgSpriteByQuality(int quality) => SetFrame(QualityBg(quality));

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

    public void ShowTip(bool isShow) => tip?.Object.SetActive(isShow);

    /// <summary>Turns off the tips of all content that is shown from now on.</summary>
    public void CloseSkillTip() => showTip = false;

    /// <summary>
    /// Sets a click handler that selects this box and then calls back. Call it after filling the box, which can replace
    /// the handler.
    /// </summary>
    public void SetListener(JsonTree userdata, UIEventCallback cb)
    {
        m_hasTip = false;
        Object.SetListener(() =>
        {
            Select();
            cb(userdata);
        });
    }

    public abstract void ClearListener();

    /// <summary>Shows a sprite as the icon. All methods that fill the box use it.</summary>
    protected abstract void ShowIcon(string spriteName);

    protected abstract void SetFrame(string spriteName);

    /// <summary>Makes this the selected box of its style.</summary>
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

    protected void SetTopLeftImg(string spriteName) => ShowMark(TopLeftImg, spriteName);

    protected void SetTopRightImg(string spriteName) => ShowMark(TopRightImg, spriteName);

    protected void ShowTipOnClick(Action<JsonTree> show, JsonTree content)
    {
        if (!showTip)
            return;
        Object.SetListener(() => show(content));
        m_hasTip = true;
    }

    /// <summary>Removes the click handler that shows a tip, but keeps a handler that a screen has set.</summary>
    protected void RemoveTip()
    {
        if (m_hasTip)
            Object.SetListener(null);
        m_hasTip = false;
    }

    private Label? ShowCornerLabel(SceneObject? go, SceneObject? background, string text)
    {
        if (go != null)
            Text?.SetActive(true);
        return ShowLabel(go, background, text);
    }
}
