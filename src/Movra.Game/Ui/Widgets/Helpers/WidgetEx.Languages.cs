namespace Movra.Game;

public static partial class WidgetEx
{
    /// <summary>
    /// Returns the name of a sprite's version in the player's language. If there is none, returns the English version,
    /// or null if that doesn't exist either.
    /// </summary>
    public static string? GetLangSpriteKey(string name) =>
        Array.Find(LanguageNames(name), AssetStore.Current.HasSprite);

    /// <summary>
    /// Shows a sprite's version in the player's language, at its original size. If there is none, returns false and
    /// changes nothing.
    /// </summary>
    /// <param name="keep_sclae">Whether to keep the object's scale instead of resetting it to 1.</param>
    public static bool SetLangSprite(this Sprite sprite, string name, bool keep_sclae = false,
        bool LogException = true) =>
            SetLangSprite(sprite, null, name, GetLangSpriteKey(name), keep_sclae, LogException);

    /// <summary>
    /// As <see cref="SetLangSprite(Sprite, string, bool, bool)"/>, but only searches the given atlas.
    /// </summary>
    public static bool SetLangSprite(
        this Sprite sprite, SpriteAtlas atlas, string name, bool keep_sclae = false, bool LogException = true) =>
        SetLangSprite(sprite, atlas, name, Array.Find(LanguageNames(name), key => atlas.Find(key) is not null),
            keep_sclae, LogException);

    /// <summary>As <see cref="SetBundleSpriteName"/>, but shows the version in the player's language.</summary>
    public static void SetBundleLangSprite(
        this Sprite sprite, string name, string atlasName, string defaultName = "", bool keep_sclae = false,
        bool LogException = true)
    {
        LoadAtlas(sprite, atlasName, nameof(SetBundleLangSprite), ShowDefault, atlas =>
        {
            if (!sprite.SetLangSprite(atlas, name, keep_sclae, LogException))
                ShowDefault();
        });

        void ShowDefault()
        {
            if (!string.IsNullOrEmpty(defaultName))
                sprite.SetLangSprite(defaultName, keep_sclae, LogException);
        }
    }

    private static bool SetLangSprite(Sprite sprite, SpriteAtlas? atlas, string name, string? key, bool keep_sclae,
        bool LogException)
    {
        if (key is null)
        {
            if (LogException)
                Log.Error($"setlangsprite null:{name},lang:{LocalizationMgr.language},object:{sprite.Object.Name}");
            return false;
        }
        sprite.Atlas = atlas;
        sprite.Image = key;
        sprite.MakePixelPerfect();
        if (!keep_sclae)
            sprite.Transform.LocalScale = Vector3.One;
        return true;
    }

    private static string[] LanguageNames(string name) =>
    [
        $"{name}_{LocalizationMgr.language}", $"{name}_{LocalizationMgr.DEFAULT_LANGUAGE}",
        $"{name}_{LocalizationMgr.languageShortCode}", $"{name}_{LocalizationMgr.DEFAULT_LANGUAGE_SHORT_CODE}",
    ];
}
