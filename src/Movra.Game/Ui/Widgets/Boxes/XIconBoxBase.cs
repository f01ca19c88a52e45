namespace Movra.Game;

/// <summary>
/// What all boxes with an icon have in common: the icon cut to the box's shape, a frame, labels and marks. Children
/// that a template lacks are skipped.
/// </summary>
public abstract class XIconBoxBase : XUIBehaviour
{
    private const string MaskFolder = "texture/mask/";

    /// <summary>The share of a box that an icon takes which has no air around it of its own.</summary>
    private const float BareIconScale = 0.72f;

    public static readonly string s_heroQualityBorderGray = "hero_quality_gray";
    public static readonly string s_itemQualityBorderGray = "item_frame_gray";
    public static readonly string s_fragmentQualityBorderGray = "fragment_frame_gray";
    public static readonly string s_skillQualityBorderGray = "skill_quality_gray";
    public static readonly string s_heroCircleBorderGray = "hero_circle_quality_gray";
    public static readonly string s_sEquipQualityBorderGray = "sequip_quality_gray";

    /// <summary>Counts are shown in the lower right corner.</summary>
    public bool showCount { get; set; }

    /// <summary>Stars are shown.</summary>
    public bool showStar { get; set; } = true;

    /// <summary>One picture, sprite or both.</summary>
    public SceneObject? icon => Child(ref field, "Icon");

    public SceneObject? border => Child(ref field, "Border");

    public Button? button => Object.GetComponent<Button>();

    /// <summary>What the box was last shaped for; it decides on the grey frame.</summary>
    protected string m_viewboxType { get; set; } = "";

    /// <summary>
    /// Cuts the icon to the shape of a kind of box: "item", "fragment", "hero", "hero_circle", "sequip" ...
    /// </summary>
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

    /// <summary>
    /// Takes the colour from the icon and the frame, or gives the icon its own back; the frame waits for new content.
    /// </summary>
    public virtual void SetGray(bool b)
    {
        icon?.SetActive(true);
        SetIconGray(b);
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
        if (b && gray is not null && border is { ActiveInHierarchy: true } shown)
            SetSprite(shown, gray);
    }

    public void SetBorder(string spriteName)
    {
        border?.SetActive(true);
        SetSprite(border, spriteName);
    }

    /// <summary>Shows a number of stars.</summary>
    public void SetStar(int star)
    {
        if (Object.FindSubObject("Star") is not { } stars)
            return;
        var isShown = star > 0 && showStar;
        stars.SetActive(isShown);
        if (isShown)
            stars.GetComponent<XList>()?.Resize(star);
    }

    /// <summary>Boxes fill long lists again and again, so a child is looked for only until it is known.</summary>
    protected SceneObject? Child(ref SceneObject? known, string path) =>
        known is { IsDying: false } ? known : known = Object.FindSubObject(path);

    protected virtual string GetItemMask(string itemId) => "item_frame_mask";

    protected void SetMask(string mask)
    {
        if (icon?.GetComponent<Picture>() is { } picture
            && ResourceManager.LoadTexture(MaskFolder + mask) is { } texture)
            picture.Mask = texture;
    }

    /// <summary>Shows a sprite on everything that the icon's object carries.</summary>
    /// <param name="fit">Fits a picture's size to the sprite's proportions.</param>
    /// <param name="anew">Draws it again even if it is shown already.</param>
    protected void DrawIcon(SpriteAtlas? atlas, string spriteName, bool fit, bool anew)
    {
        if (icon is not { } shown)
            return;
        var scale = atlas?.Name is "atlases/icons" or "atlases/title" or "atlases/entrances" ? BareIconScale : 1;
        // An icon that is tied to its box may have been made larger to make up for the smaller scale.
        if (scale > shown.Transform.LocalScale.X)
            shown.GetComponent<Widget>()?.InvalidateLayout();
        shown.SetScale(scale);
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
            else if (shown.Components[i] is Picture plain && atlas != null)
            {
                plain.Show(atlas, spriteName);
            }
        }
    }

    protected void SetIconGray(bool gray)
    {
        if (icon is not { } shown)
            return;
        for (var i = 0; i < shown.Components.Count; i++)
            if (shown.Components[i] is Widget widget)
                widget.Grey = gray;
    }

    /// <summary>Shows a sprite somewhere in the box; an empty name changes nothing.</summary>
    protected static void ShowMark(SceneObject? mark, string spriteName)
    {
        if (mark == null || spriteName.Length == 0)
            return;
        mark.SetActive(true);
        SetSprite(mark, spriteName);
    }

    protected static void SetSprite(SceneObject? go, string spriteName)
    {
        if (go != null)
            go.GetComponent<Sprite>().SetSpriteName(spriteName);
    }

    protected static void SetText(SceneObject? go, string text)
    {
        if (go?.GetComponent<Label>() is { } label)
            label.Text = text;
    }

    /// <summary>Shows a text with its ground; null when the template has no such label.</summary>
    protected static Label? ShowLabel(SceneObject? go, SceneObject? ground, string text)
    {
        if (go?.GetComponent<Label>() is not { } label)
            return null;
        ground?.SetActive(true);
        go.SetActive(true);
        label.Text = text;
        return label;
    }
}
