namespace Movra.Game;

public static partial class WidgetEx
{
    private const string NoSprite = "null";

    /// <summary>Shows a sprite by its name, from whichever atlas contains it.</summary>
    public static void SetSpriteName(this Sprite? sprite, string? name)
    {
        if (sprite == null)
            return;
        sprite.Atlas = null;
        sprite.Image = name ?? "";
        // The sprite finds its atlas by itself. GetAtlas is only called to log that no atlas contains the name.
        if (name != NoSprite && sprite.ResolvedSprite is null)
            XStyleMgr.instance.GetAtlas(name);
    }

    public static void SetSpriteName(this Sprite? sprite, SpriteAtlas atlas, string name)
    {
        if (sprite == null)
            return;
        sprite.Atlas = atlas;
        sprite.Image = name;
        if (atlas.Find(name) is null)
            Log.Error($"Atlas:{atlas.Name} not has {name} Sprite");
    }

    /// <summary>Shows a sprite at the largest size that fits into a box without distortion.</summary>
    /// <param name="adjust_size">False leaves the widget's size unchanged.</param>
    public static void SetSpriteName(this Sprite? sprite, string name, int boxWidth, int boxHeight,
        bool adjust_size)
    {
        if (sprite == null)
            return;
        sprite.SetSpriteName(name);
        if (sprite.SourceSize is not { X: > 0, Y: > 0 } size)
        {
            GlobalManager.LogException(
                new ArgumentException("sprite name is not in any atlas, name:" + name, nameof(name)));
            return;
        }
        if (!adjust_size)
            return;
        sprite.KeepAspect = AspectLock.Free;
        var (aspect, boxAspect) = (size.X / size.Y, (float)boxWidth / boxHeight);
        sprite.Width = aspect < boxAspect ? (int)(aspect * boxHeight) : boxWidth;
        sprite.Height = aspect > boxAspect ? (int)(boxWidth / aspect) : boxHeight;
    }

    /// <summary>Shows a sprite at its original size.</summary>
    public static void SetSpriteNameAndAdjust(this Sprite? sprite, string? name)
    {
        sprite.SetSpriteName(name);
        if (sprite != null)
            sprite.ResizeToImage();
    }

    /// <summary>Sets the sprite of a button's normal state.</summary>
    public static void SetButtonSpriteName(this Button? button, string name)
    {
        if (button == null)
            return;
        if (button.Target is { } sprite)
            sprite.Atlas = null;
        button.Image = name;
    }

    /// <summary>
    /// Shows a sprite from an atlas that may have to be loaded first. Shows the default sprite while the atlas is
    /// loading, and also if the atlas lacks the sprite.
    /// </summary>
    /// <param name="button">A button whose normal state also gets the sprite.</param>
    public static void SetBundleSpriteName(
        this Sprite sprite, string name, string atlasName, string defaultSpriteName = "", Button? button = null)
    {
        LoadAtlas(sprite, atlasName, nameof(SetBundleSpriteName), ShowDefault, atlas =>
        {
            if (atlas.Find(name) is null)
            {
                ShowDefault();
                return;
            }
            sprite.SetSpriteName(atlas, name);
            if (button != null)
                button.Image = name;
        });

        void ShowDefault()
        {
            if (string.IsNullOrEmpty(defaultSpriteName))
                return;
            sprite.SetSpriteName(defaultSpriteName);
            if (button != null)
                button.Image = defaultSpriteName;
        }
    }

    /// <summary>
    /// Passes an atlas to a callback. If the atlas must be loaded first, shows a placeholder meanwhile, and skips the
    /// callback if the sprite's image has been changed by then.
    /// </summary>
    private static void LoadAtlas(Sprite sprite, string atlasName, string caller, Action showPlaceholder,
        Action<SpriteAtlas> show)
    {
        string? placeholder = null;
        if (GlobalManager.instance.LoadBundleAsset<SpriteAtlas>(atlasName, OnLoaded))
            return;
        showPlaceholder();
        placeholder = sprite.Image;

        void OnLoaded(SpriteAtlas? atlas)
        {
            if (atlas == null)
                Log.Error($"Bundle'Atlas:{atlasName} is null,error from WidgetEx.{caller}");
            else if (sprite != null && (placeholder is null || sprite.Image == placeholder))
                show(atlas);
        }
    }
}
