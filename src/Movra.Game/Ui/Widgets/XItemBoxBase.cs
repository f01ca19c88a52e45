namespace Movra.Game;

/// <summary>
/// What both styles of item boxes have in common: they show an item, hero, skill or amount with its quality's frame, and tell about it
/// when clicked. What fills a box empties it first; the flags stay, so set them before. Children that a template lacks are skipped.
/// </summary>
public abstract partial class XItemBoxBase : XUIBehaviour
{
    private const string MaskFolder = "texture/mask/";

    protected const string UnknownItem = "COMMONITEM";

    public static readonly string s_heroQualityBorderGray = "hero_quality_gray";
    public static readonly string s_itemQualityBorderGray = "item_frame_gray";
    public static readonly string s_fragmentQualityBorderGray = "fragment_frame_gray";
    public static readonly string s_skillQualityBorderGray = "skill_quality_gray";
    public static readonly string s_heroCircleBorderGray = "hero_circle_quality_gray";
    public static readonly string s_sEquipQualityBorderGray = "sequip_quality_gray";

    /// <summary>The frames of items by quality, 0 to 7.</summary>
    public static readonly IReadOnlyList<string> s_itemQualityBg =
        ["image_80_hui", "image_80_hui", "image_80_lv", "image_80_lan", "image_80_zi", "image_80_huang", "image_80_hong", "image_80_zi"];

    /// <summary>The colour codes of items' names by quality, 0 to 6.</summary>
    public static readonly IReadOnlyList<string> s_itemQualityName =
        ["[FFFFFF]", "[FFFFFF]", "[36A756]", "[0096FF]", "[B400FF]", "[FFC800]", "[C83B3B]"];

    /// <summary>The frames of heroes by quality, 0 to 6.</summary>
    public static readonly IReadOnlyList<string> s_heroQualityBorder =
        [.. Enumerable.Range(0, 7).Select(static quality => $"hero_quality_border_{quality}")];

    private CachedChild m_icon = new("Icon");
    private CachedChild m_border = new("Border");
    private CachedChild m_text = new("Text");
    private CachedChild m_lbl = new("Text/Lbl");
    private CachedChild m_lblBg = new("Text/LblBg");
    private CachedChild m_tlLbl = new("Text/TLLbl");
    private CachedChild m_tmLbl = new("Text/TMLbl");
    private CachedChild m_tmLblBg = new("Text/TMLblBg");
    private CachedChild m_topLeftImg = new("TopLeftImg");
    private CachedChild m_topRightImg = new("TopRightImg");
    private CachedChild m_military = new("military");
    private CachedChild m_info = new("info");
    private CachedChild m_star = new("Star");
    private string? m_viewboxType;

    /// <summary>Counts are shown in the lower right corner.</summary>
    public bool showCount { get; set; }

    /// <summary>A click tells about what is shown.</summary>
    public bool showTip { get; set; } = true;

    /// <summary>Heroes have a corner with their kind of troops.</summary>
    public bool showTalent { get; set; }

    public SceneObject? icon => m_icon.Of(Object);

    public SceneObject? border => m_border.Of(Object);

    /// <summary>All labels in the corners.</summary>
    public SceneObject? Text => m_text.Of(Object);

    public SceneObject? Lbl => m_lbl.Of(Object);

    public SceneObject? LblBg => m_lblBg.Of(Object);

    public SceneObject? TLLbl => m_tlLbl.Of(Object);

    public SceneObject? TMLLbl => m_tmLbl.Of(Object);

    public SceneObject? TMLblBg => m_tmLblBg.Of(Object);

    public SceneObject? TopLeftImg => m_topLeftImg.Of(Object);

    public SceneObject? TopRightImg => m_topRightImg.Of(Object);

    public SceneObject? Military => m_military.Of(Object);

    public SceneObject? info => m_info.Of(Object);

    public Sprite? tip => xWidget<Sprite>("tip");

    public Button? button => Object.GetComponent<Button>();

    /// <summary>Set while a click tells about the content, and not what the screen wants.</summary>
    protected bool hasTip { get; private set; }

    /// <summary>Empties the box.</summary>
    public virtual void Clear()
    {
        Text?.SetActive(false);
        Military?.SetActive(false);
        SetIconGray(false);
        icon?.SetActive(false);
        TopLeftImg?.SetActive(false);
        TopRightImg?.SetActive(false);
        SetText(Lbl, "");
        SetText(TMLLbl, "");
        ClearListener();
        SetBgSpriteByQuality(0);
        SetStar(0);
    }

    public void Reset() => Clear();

    /// <summary>Cuts the icon to the shape of a kind of box: "item", "fragment", "hero", "hero_circle", ...</summary>
    public void SetMaskTexture(string type, string itemId = "")
    {
        icon?.SetActive(true);
        m_viewboxType = type;
        var mask = type switch
        {
            "item" => GetItemMask(itemId),
            "fragment" or "hero_memory" => "fragment_mask",
            "hero" => "hero_mask",
            "hero_circle" => "hero_circle_mask",
            "sequip" => "sequip_mask",
            _ => null,
        };
        if (mask is not null)
            SetMask(mask);
    }

    /// <summary>Takes the colour from the icon and the frames, or gives the icon its own back.</summary>
    public void SetGray(bool b)
    {
        icon?.SetActive(true);
        SetIconGray(b);
        if (!b)
            return;
        SetBg(s_itemQualityBg[1]);
        var gray = m_viewboxType switch
        {
            "item" => s_itemQualityBorderGray,
            "fragment" or "hero_memory" => s_fragmentQualityBorderGray,
            "hero" => s_heroQualityBorderGray,
            "hero_circle" => s_heroCircleBorderGray,
            "sequip" => s_sEquipQualityBorderGray,
            "finding" => s_skillQualityBorderGray,
            _ => null,
        };
        if (gray is not null && border is { ActiveInHierarchy: true } shown)
            SetSprite(shown, gray);
    }

    /// <summary>Gives a hero's or greyed box its frame.</summary>
    public abstract void SetBg(string spriteName);

    /// <summary>Gives the box the frame of a quality; one that there isn't counts as the nearest.</summary>
    public void SetBgSpriteByQuality(int quality) => SetFrame(QualityBg(quality));

    public void SetBorder(string spriteName)
    {
        border?.SetActive(true);
        SetSprite(border, spriteName);
    }

    public void SetStar(int star)
    {
        if (m_star.Of(Object) is not { } stars)
            return;
        stars.SetActive(star > 0);
        if (star > 0)
            stars.GetComponent<XList>()?.Resize(star);
    }

    public Label? SetLblText(string text) => ShowLabel(Lbl, LblBg, text);

    public Label? SetTMLblText(string text) => ShowLabel(TMLLbl, TMLblBg, text);

    public Label? SetTLLblText(string text) => ShowLabel(TLLbl, null, text);

    public void SetLblBg(bool isShow) => LblBg?.SetActive(isShow);

    /// <summary>Marks the box as done or taken.</summary>
    public void SetTick(bool isTick)
    {
        if (isTick)
            ShowMark(TopRightImg, "icon_tick");
        else
            TopRightImg?.SetActive(false);
    }

    public void ShowTip(bool isShow) => tip?.Object.SetActive(isShow);

    /// <summary>From now on no content tells about itself.</summary>
    public void CloseSkillTip() => showTip = false;

    /// <summary>Makes the box the chosen one when it is clicked, and then calls back. What fills the box later takes this away.</summary>
    public void SetListener(JsonTree userdata, UIEventCallback cb)
    {
        hasTip = false;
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

    protected virtual string GetItemMask(string itemId) => "item_frame_mask";

    /// <summary>Lets go of the former choice's light and lights the new one's.</summary>
    protected static void Choose<T>(ref T? current, T? box) where T : XItemBoxBase
    {
        if (current != null)
            current.xSubObject("selected")?.SetActive(false);
        current = box;
        if (box != null)
            box.xSubObject("selected")?.SetActive(true);
    }

    protected static string QualityBg(int quality) => s_itemQualityBg[Math.Clamp(quality, 0, s_itemQualityBg.Count - 1)];

    protected void SetMask(string mask)
    {
        if (icon?.GetComponent<XTextureWithMask>() is { } picture)
            picture.SetMaskTexture(MaskFolder + mask);
    }

    /// <summary>Shows a sprite on everything that the icon's object carries.</summary>
    /// <param name="anew">Draws it again even if it is shown already.</param>
    protected void DrawIcon(SpriteAtlas? atlas, string spriteName, bool fit, bool anew)
    {
        if (icon is not { } shown)
            return;
        for (var i = 0; i < shown.Components.Count; i++)
        {
            if (shown.Components[i] is XSpriteTexture picture)
            {
                if (anew)
                    picture.ClearTexture();
                picture.SetTextureBySpriteName(atlas, spriteName, fit);
            }
            else if (shown.Components[i] is Sprite sprite)
            {
                (sprite.Atlas, sprite.Image) = (atlas, spriteName);
            }
        }
    }

    protected void TellOnClick(Action<JsonTree> show, JsonTree content)
    {
        if (!showTip)
            return;
        Object.SetListener(() => show(content));
        hasTip = true;
    }

    protected void ForgetTip()
    {
        if (hasTip)
            Object.SetListener(null);
        hasTip = false;
    }

    protected static void ShowMark(SceneObject? mark, string spriteName)
    {
        if (spriteName.Length == 0)
            return;
        mark?.SetActive(true);
        SetSprite(mark, spriteName);
    }

    protected static void SetSprite(SceneObject? go, string spriteName)
    {
        if (go != null)
            go.GetComponent<Sprite>().SetSpriteName(spriteName);
    }

    private static void SetText(SceneObject? go, string text)
    {
        if (go?.GetComponent<Label>() is { } label)
            label.Text = text;
    }

    private Label? ShowLabel(SceneObject? go, SceneObject? ground, string text)
    {
        if (go?.GetComponent<Label>() is not { } label)
            return null;
        Text?.SetActive(true);
        ground?.SetActive(true);
        go.SetActive(true);
        label.Text = text;
        return label;
    }

    private void SetIconGray(bool gray)
    {
        if (icon is not { } shown)
            return;
        for (var i = 0; i < shown.Components.Count; i++)
            if (shown.Components[i] is Widget widget)
                widget.Grey = gray;
    }
}
