namespace Movra.Game;

/// <summary>
/// Shows a sprite from an atlas by its name. Unlike a plain sprite, it supports everything that pictures do, such as
/// masks and materials.
/// </summary>
public class XSpriteTexture : Picture
{
    private string m_name = "";
    private AtlasSprite? m_atlasSprite;

    /// <summary>
    /// The area of the widget that the packed sprite covers. Packing has cut off the sprite's transparent edges.
    /// </summary>
    protected override Rect DrawnRect
    {
        get
        {
            var r = LocalRect;
            if (m_atlasSprite is not { } s)
                return r;
            var full = FullSize(s);
            var (x, y) = (r.Width / full.X, r.Height / full.Y);
            return Rect.FromEdges(
                r.X + s.PaddingLeft * x, r.Y + s.PaddingBottom * y, r.Right - s.PaddingRight * x,
                r.Top - s.PaddingTop * y);
        }
    }

    public void SetTextureBySpriteName(string? name) =>
        SetTextureBySpriteName(XStyleMgr.instance.GetAtlas(name), name ?? "", false);

    /// <summary>Shows a sprite. Without an atlas, the widget keeps its current image.</summary>
    /// <param name="adjust_size">Whether the widget is made narrower or lower so that the sprite isn't
    /// distorted.</param>
    public void SetTextureBySpriteName(SpriteAtlas? atlas, string name, bool adjust_size)
    {
        if (name == m_name)
            return;
        m_name = name;
        if (atlas == null)
            return;
        ShowSprite(atlas, name);
        m_atlasSprite = atlas.Find(name);
        if (m_atlasSprite is not { } sprite || !adjust_size)
            return;
        KeepAspect = AspectLock.Free;
        var full = FullSize(sprite);
        var aspect = full.X / full.Y;
        if (aspect > (float)Width / Height)
            Height = (int)(Width / aspect);
        else
            Width = (int)(Height * aspect);
    }

    /// <summary>
    /// Shows a sprite whose name ends with the player's language. If it doesn't exist, shows the English version.
    /// </summary>
    public void SetLangTextureBySpriteName(string name) => SetTextureBySpriteName(
        XStyleMgr.instance.CheckSpriteName(name)
            ? name
            : name.Replace(LocalizationMgr.language, "", StringComparison.Ordinal) + "English");

    /// <summary>Shows the same image as a sprite widget.</summary>
    public void SetTexture(Sprite sprite)
    {
        if (sprite.ResolvedSprite is { } shown)
            SetTextureBySpriteName(sprite.Atlas != null ? sprite.Atlas : XStyleMgr.instance.GetAtlas(shown.Name),
                shown.Name, false);
    }

    /// <summary>Shows a whole texture from a file.</summary>
    public void SetTexture(string path)
    {
        ClearTexture();
        Uv = new Rect(0, 0, 1, 1);
        Texture = ResourceManager.LoadTexture(path);
    }

    public void ClearTexture()
    {
        m_name = "";
        m_atlasSprite = null;
        Texture = null;
    }

    /// <summary>Does nothing, because the widget keeps the size from its template.</summary>
    public void AdjustSize()
    {
    }

    private static Vector2 FullSize(AtlasSprite s) =>
        new(s.PaddingLeft + s.Width + s.PaddingRight, s.PaddingBottom + s.Height + s.PaddingTop);
}
