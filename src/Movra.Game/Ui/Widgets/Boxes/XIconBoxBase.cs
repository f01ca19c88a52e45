namespace Movra.Game;

/// <summary>
/// Base of all boxes with an icon. They mask the icon with the box's shape, and can have a frame, labels and small
/// images on top. Children that a template lacks are skipped.
/// </summary>
public abstract class XIconBoxBase : XUIBehaviour
{
    private const string MaskFolder = "texture/mask/";

    /// <summary>The scale of icons whose sprites have no transparent margin.</summary>
    private const float MarginlessIconScale = 0.72f;

    public static readonly string s_heroQualityBorderGray = "hero_quality_gray";
    public static readonly string s_itemQualityBorderGray = "item_frame_gray";
    public static readonly string s_fragmentQualityBorderGray = "fragment_frame_gray";
    public static readonly string s_skillQualityBorderGray = "skill_quality_gray";
    public static readonly string s_heroCircleBorderGray = "hero_circle_quality_gray";
    public static readonly string s_sEquipQualityBorderGray = "sequip_quality_gray";

    /// <summary>Whether item counts are shown in the lower right corner.</summary>
    public bool showCount { get; set; }

    /// <summary>Whether stars are shown.</summary>
    public bool showStar { get; set; } = true;

    /// <summary>The icon's object. It can have a picture, a sprite or both.</summary>
    public SceneObject? icon => GetCachedChild(ref field, "Icon");

    public SceneObject? border => GetCachedChild(ref field, "Border");

    public Button? button => Object.GetComponent<Button>();

    /// <summary>
    /// The kind of the current content, such as "item" or "hero". Determines the frame of a grey box.
    /// </summary>
    protected string m_viewboxType { get; set; } = "";

    /// <summary>
    /// Masks the icon with the shape for a kind of content, such as "item" or "hero". An unknown kind leaves the mask
    /// unchanged.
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
    /// Turns the icon and the frame grey, or restores the icon's colours. The frame stays grey until the box shows new
    /// content.
    /// </summary>
    public virtual void SetGray(bool isGray)
    {
        icon?.SetActive(true);
        SetIconGray(isGray);
        var grayFrame = m_viewboxType switch
        {
            "item" => s_itemQualityBorderGray,
            "fragment" or "hero_memory" => s_fragmentQualityBorderGray,
            "hero" => s_heroQualityBorderGray,
            "hero_circle" => s_heroCircleBorderGray,
            "sequip" => s_sEquipQualityBorderGray,
            "finding" => s_skillQualityBorderGray,
            _ => null,
        };
        if (isGray && grayFrame is not null && border is { ActiveInHierarchy: true } frame)
            SetSprite(frame, grayFrame);
    }

    public void SetBorder(string spriteName)
    {
        border?.SetActive(true);
        SetSprite(border, spriteName);
    }

    /// <summary>Shows the given number of stars, if <see cref="showStar"/> is set.</summary>
    public void SetStar(int star)
    {
        if (Object.FindSubObject("Star") is not { } stars)
            return;
        var isShown = star > 0 && showStar;
        stars.SetActive(isShown);
        if (isShown)
            stars.GetComponent<XList>()?.Resize(star);
    }

    /// <summary>
    /// Returns the child at a path. The child is kept in <c>cached</c>, because long lists refill their boxes often.
    /// </summary>
    protected SceneObject? GetCachedChild(ref SceneObject? cached, string path) =>
        cached is { IsBeingDestroyed: false } ? cached : cached = Object.FindSubObject(path);

    protected virtual string GetItemMask(string itemId) => "item_frame_mask";

    protected void SetMask(string mask)
    {
        if (icon?.GetComponent<Picture>() is { } picture
            && ResourceManager.LoadTexture(MaskFolder + mask) is { } texture)
            picture.Mask = texture;
    }

    /// <summary>Shows a sprite in all picture and sprite components of the icon's object.</summary>
    /// <param name="fit">Whether a picture's size is adapted to the sprite's proportions.</param>
    /// <param name="forceRedraw">Whether pictures are redrawn even if they already show the sprite.</param>
    protected void DrawIcon(SpriteAtlas? atlas, string spriteName, bool fit, bool forceRedraw)
    {
        if (icon is not { } iconObject)
            return;
        var scale = atlas?.Name is "atlases/icons" or "atlases/title" or "atlases/entrances" ? MarginlessIconScale : 1;
        // Calculates the icon's size again, because a layout may have enlarged the icon to compensate for the previous,
        // smaller scale.
        if (scale > iconObject.Transform.LocalScale.X)
            iconObject.GetComponent<Widget>()?.InvalidateLayout();
        iconObject.SetScale(scale);
        for (var i = 0; i < iconObject.Components.Count; i++)
        {
            if (iconObject.Components[i] is XSpriteTexture picture)
            {
                if (forceRedraw)
                    picture.ClearTexture();
                picture.SetTextureBySpriteName(atlas, spriteName, fit);
            }
            else if (iconObject.Components[i] is Sprite sprite)
            {
                (sprite.Atlas, sprite.Image) = (atlas, spriteName);
            }
            else if (iconObject.Components[i] is Picture plainPicture && atlas != null)
            {
                plainPicture.ShowSprite(atlas, spriteName);
            }
        }
    }

    protected void SetIconGray(bool gray)
    {
        if (icon is not { } iconObject)
            return;
        for (var i = 0; i < iconObject.Components.Count; i++)
            if (iconObject.Components[i] is Widget widget)
                widget.Grey = gray;
    }

    /// <summary>Shows a child of the box with the given sprite. An empty name changes nothing.</summary>
    protected static void ShowImage(SceneObject? child, string spriteName)
    {
        if (child == null || spriteName.Length == 0)
            return;
        child.SetActive(true);
        SetSprite(child, spriteName);
    }

    protected static void SetSprite(SceneObject? spriteObject, string spriteName)
    {
        if (spriteObject != null)
            spriteObject.GetComponent<Sprite>().SetSpriteName(spriteName);
    }

    protected static void SetText(SceneObject? labelObject, string text)
    {
        if (labelObject?.GetComponent<Label>() is { } label)
            label.Text = text;
    }

    /// <summary>
    /// Shows a label with a text, and the label's background. Returns null if the template has no such label.
    /// </summary>
    protected static Label? ShowLabel(SceneObject? labelObject, SceneObject? background, string text)
    {
        if (labelObject?.GetComponent<Label>() is not { } label)
            return null;
        background?.SetActive(true);
        labelObject.SetActive(true);
        label.Text = text;
        return label;
    }
}
