namespace Movra.Game;

public static partial class WidgetEx
{
    private const string NoSprite = "null";

    /// <summary>Shows a sprite by its name, from whichever atlas holds it.</summary>
    public static void SetSpriteName(this Sprite? sprite, string? name)
    {
        if (sprite == null)
            return;
        sprite.Atlas = null;
        sprite.Image = name ?? "";
        // The sprite finds its atlas by itself; the styles tell of a name that none holds.
        if (name != NoSprite && sprite.Shown is null)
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

    /// <summary>Shows a sprite as large as its own proportions allow within a box.</summary>
    /// <param name="adjust_size">Off to leave the widget's size alone.</param>
    public static void SetSpriteName(this Sprite? sprite, string name, int orginWidth, int orginHeight,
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
        var (aspect, box) = (size.X / size.Y, (float)orginWidth / orginHeight);
        sprite.Width = aspect < box ? (int)(aspect * orginHeight) : orginWidth;
        sprite.Height = aspect > box ? (int)(orginWidth / aspect) : orginHeight;
    }

    /// <summary>Shows a sprite in its own size.</summary>
    public static void SetSpriteNameAndAdjust(this Sprite? sprite, string? name)
    {
        sprite.SetSpriteName(name);
        if (sprite != null)
            sprite.MakePixelPerfect();
    }

    /// <summary>Gives a button another look in its normal state.</summary>
    public static void SetButtonSpriteName(this Button? button, string name)
    {
        if (button == null)
            return;
        if (button.Target is { } sprite)
            sprite.Atlas = null;
        button.Image = name;
    }

    /// <summary>
    /// Shows a sprite of an atlas that may have to be loaded first. Until it is there, and when it lacks the sprite,
    /// another one is shown.
    /// </summary>
    /// <param name="button">Gets the sprite as its normal look too.</param>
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
    /// Calls back with an atlas, now or later. One that comes after the sprite got another picture is too late.
    /// </summary>
    private static void LoadAtlas(Sprite sprite, string atlasName, string caller, Action showMeanwhile,
        Action<SpriteAtlas> show)
    {
        string? meanwhile = null;
        if (GlobalManager.instance.LoadBundleAsset<SpriteAtlas>(atlasName, OnLoaded))
            return;
        showMeanwhile();
        meanwhile = sprite.Image;

        void OnLoaded(SpriteAtlas? atlas)
        {
            if (atlas == null)
                Log.Error($"Bundle'Atlas:{atlasName} is null,error from WidgetEx.{caller}");
            else if (sprite != null && (meanwhile is null || sprite.Image == meanwhile))
                show(atlas);
        }
    }
}
