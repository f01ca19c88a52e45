namespace Movra.Game;

/// <summary>
/// What both styles of item boxes have in common: they show an item, hero, skill or amount with its quality's frame,
/// and tell about it when clicked. What fills a box empties it first; the flags stay, so set them before.
/// </summary>
public abstract partial class XItemBoxBase : XIconBoxBase
{
    protected const string UnknownItem = "COMMONITEM";

    /// <summary>The frames of items by quality, 0 to 7.</summary>
    public static readonly IReadOnlyList<string> s_itemQualityBg =
        ["image_80_hui", "image_80_hui", "image_80_lv", "image_80_lan", "image_80_zi", "image_80_huang",
            "image_80_hong", "image_80_zi"];

    /// <summary>The colour codes of items' names by quality, 0 to 6.</summary>
    public static readonly IReadOnlyList<string> s_itemQualityName =
        ["[FFFFFF]", "[FFFFFF]", "[36A756]", "[0096FF]", "[B400FF]", "[FFC800]", "[C83B3B]"];

    /// <summary>The frames of heroes by quality, 0 to 6.</summary>
    public static readonly IReadOnlyList<string> s_heroQualityBorder =
        [.. Enumerable.Range(0, 7).Select(static quality => $"hero_quality_border_{quality}")];

    private bool m_hasTip;
    private string? m_templateBorder;

    /// <summary>A click tells about what is shown.</summary>
    public bool showTip { get; set; } = true;

    /// <summary>Heroes have a corner with their kind of troops.</summary>
    public bool showTalent { get; set; }

    /// <summary>All labels in the corners.</summary>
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

    /// <summary>Empties the box.</summary>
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

    /// <summary>Gives a hero's or greyed box its frame.</summary>
    public abstract void SetBg(string spriteName);

    /// <summary>The frame of a quality; one that there isn't counts as the nearest.</summary>
    public static string QualityBg(int quality) => s_itemQualityBg[Math.Clamp(quality, 0, s_itemQualityBg.Count - 1)];

    public void SetBgSpriteByQuality(int quality) => SetFrame(QualityBg(quality));

    public Label? SetLblText(string text) => ShowCorner(Lbl, LblBg, text);

    public Label? SetTMLblText(string text) => ShowCorner(TMLLbl, TMLblBg, text);

    public Label? SetTLLblText(string text) => ShowCorner(TLLbl, null, text);

    public void SetLblBg(bool isShow) => LblBg?.SetActive(isShow);

    /// <summary>Marks the box as done or taken.</summary>
    public void SetTick(bool isTick)
    {
        if (isTick)
            SetTopRightImg("icon_tick");
        else
            TopRightImg?.SetActive(false);
    }

    public void ShowTip(bool isShow) => tip?.Object.SetActive(isShow);

    /// <summary>From now on no content tells about itself.</summary>
    public void CloseSkillTip() => showTip = false;

    /// <summary>
    /// Makes the box the chosen one when it is clicked, and then calls back. Set it after the content.
    /// </summary>
    public void SetListener(JsonTree userdata, UIEventCallback cb)
    {
        m_hasTip = false;
        Object.SetListener(() =>
        {
            Choose();
            cb(userdata);
        });
    }

    public abstract void ClearListener();

    /// <summary>The icon setter of all content.</summary>
    protected abstract void ShowIcon(string spriteName);

    protected abstract void SetFrame(string spriteName);

    /// <summary>Makes this the chosen box of its style.</summary>
    protected abstract void Choose();

    /// <summary>Lets go of the former choice's light and lights the new one's.</summary>
    protected static void Choose<T>(ref T? current, T? box) where T : XItemBoxBase
    {
        if (current != null)
            current.FindChild("selected")?.SetActive(false);
        current = box;
        if (box != null)
            box.FindChild("selected")?.SetActive(true);
    }

    protected void SetTopLeftImg(string spriteName) => ShowMark(TopLeftImg, spriteName);

    protected void SetTopRightImg(string spriteName) => ShowMark(TopRightImg, spriteName);

    protected void TellOnClick(Action<JsonTree> show, JsonTree content)
    {
        if (!showTip)
            return;
        Object.SetListener(() => show(content));
        m_hasTip = true;
    }

    /// <summary>Takes away the hint about the former content, but not what a screen lets a click do.</summary>
    protected void ForgetTip()
    {
        if (m_hasTip)
            Object.SetListener(null);
        m_hasTip = false;
    }

    private Label? ShowCorner(SceneObject? go, SceneObject? ground, string text)
    {
        if (go != null)
            Text?.SetActive(true);
        return ShowLabel(go, ground, text);
    }
}
