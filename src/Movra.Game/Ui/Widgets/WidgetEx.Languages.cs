namespace Movra.Game;

public static partial class WidgetEx
{
    /// <summary>Shows the text of a key; an empty key leaves the label as it is.</summary>
    public static void SetTextKey(this Label? label, string? key)
    {
        if (label != null && !string.IsNullOrEmpty(key))
            label.Text = Localization.Get(key);
    }

    /// <summary>The name of a sprite in the player's language, else in English; null when there is neither.</summary>
    public static string? GetLangSpriteKey(string name) => LanguageNames(name).FirstOrDefault(AssetStore.Current.HasSprite);

    /// <summary>Shows a sprite in the player's language in its own size; false, and no change, when there is none.</summary>
    public static bool SetLangSprite(this Sprite sprite, string name, bool keep_sclae = false, bool LogException = true)
    {
        if (GetLangSpriteKey(name) is not { } key)
        {
            if (LogException)
                Log.Error($"setlangsprite null:{name},lang:{LocalizationMgr.language} - GameObject:{sprite.Object.Name}");
            return false;
        }
        var scale = sprite.Transform.LocalScale;
        sprite.Image = key;
        sprite.MakePixelPerfect();
        if (keep_sclae)
            sprite.Transform.LocalScale = scale;
        return true;
    }

    private static string[] LanguageNames(string name) =>
    [
        $"{name}_{LocalizationMgr.language}", $"{name}_{LocalizationMgr.DEFAULT_LANGUAGE}", $"{name}_{LocalizationMgr.languageShortCode}",
        $"{name}_{LocalizationMgr.DEFAULT_LANGUAGE_SHORT_CODE}",
    ];
}
