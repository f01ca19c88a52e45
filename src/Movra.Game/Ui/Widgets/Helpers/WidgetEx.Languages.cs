namespace Movra.Game;

public static partial class WidgetEx
{
    /// <summary>
    /// Returns the name of a sprite's version in the player's language or in English. It ends with the language or its
    /// code, such as "title_English" or "title_en". Returns null if there is no such version.
    /// </summary>
    public static string? GetLangSpriteKey(string name) =>
        Array.Find(LanguageVariants(name), AssetStore.Current.HasSprite);

    /// <summary>
    /// Shows the version of a sprite that <see cref="GetLangSpriteKey"/> finds, at its original size. If there is none,
    /// returns false and changes nothing.
    /// </summary>
    /// <param name="keep_sclae">Whether to keep the object's scale instead of resetting it to 1.</param>
    public static bool SetLangSprite(this Sprite sprite, string name, bool keep_sclae = false,
        bool logError = true) =>
            SetLangSprite(sprite, null, name, GetLangSpriteKey(name), keep_sclae, logError);

    /// <summary>
    /// As <see cref="SetLangSprite(Sprite, string, bool, bool)"/>, but only searches the given atlas.
    /// </summary>
    public static bool SetLangSprite(
        this Sprite sprite, SpriteAtlas atlas, string name, bool keepScale = false, bool logError = true) =>
        SetLangSprite(sprite, atlas, name,
            Array.Find(LanguageVariants(name), spriteName => atlas.Find(spriteName) is not null), keepScale, logError);

    /// <summary>As <see cref="SetBundleSpriteName"/>, but shows the version in the player's language.</summary>
    public static void SetBundleLangSprite(
        this Sprite sprite, string name, string atlasName, string defaultName = "", bool keep_sclae = false,
        bool logError = true)
    {
        LoadAtlas(sprite, atlasName, nameof(SetBundleLangSprite), ShowDefault, atlas =>
        {
            if (!sprite.SetLangSprite(atlas, name, keep_sclae, logError))
                ShowDefault();
        });

        void ShowDefault()
        {
            if (!string.IsNullOrEmpty(defaultName))
                sprite.SetLangSprite(defaultName, keep_sclae, logError);
        }
    }

    private static bool SetLangSprite(Sprite sprite, SpriteAtlas? atlas, string name, string? spriteName,
        bool keepScale, bool logError)
    {
        if (spriteName is null)
        {
            if (logError)
                Log.Error($"setlangsprite null:{name},lang:{LocalizationMgr.language},object:{sprite.Object.Name}");
            return false;
        }
        sprite.Atlas = atlas;
        sprite.Image = spriteName;
        sprite.ResizeToImage();
        if (!keepScale)
            sprite.Transform.LocalScale = Vector3.One;
        return true;
    }

    private static string[] LanguageVariants(string name) =>
    [
        $"{name}_{LocalizationMgr.language}", $"{name}_{LocalizationMgr.DEFAULT_LANGUAGE}",
        $"{name}_{LocalizationMgr.languageShortCode}", $"{name}_{LocalizationMgr.DEFAULT_LANGUAGE_SHORT_CODE}",
    ];
}
