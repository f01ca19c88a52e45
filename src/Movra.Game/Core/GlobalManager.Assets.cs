namespace Movra.Game;

public sealed partial class GlobalManager
{
    public static AudioClip? LoadAudioClip(string path) => ResourceManager.LoadAudioClip(path);

    /// <summary>
    /// Passes an asset to a callback: at once if the asset is already available, otherwise when it has been loaded.
    /// </summary>
    /// <returns>Whether the callback has already been called.</returns>
    public bool LoadBundleAsset<T>(string name, Action<T?>? callBack) where T : Asset
    {
        if (ResourceManager.Load<T>(name) is { } asset)
        {
            callBack?.Invoke(asset);
            return true;
        }
        if (!string.IsNullOrEmpty(name))
            StartRoutine(LoadInBackground());
        return false;

        IEnumerator LoadInBackground()
        {
            var load = this.StartStepRoutine<T>(ResourceManager.LoadAssetAsync<T>(name));
            yield return load.routineHandle;
            callBack?.Invoke(load.Value);
        }
    }

    /// <summary>
    /// Shows a texture on a widget once it is loaded. Until then, or if the texture is missing, the widget shows the
    /// default texture, if one is given. If the widget gets another texture in the meantime, it keeps that texture.
    /// </summary>
    public void LoadBundleTexture(Picture uiTexture, string name, string defName)
    {
        var shownTexture = uiTexture.Texture;
        var isLoaded = LoadBundleAsset<Texture>(name, texture =>
        {
            if (texture == null)
                LogError($"Texture:{name} not find,error from GlobalManager.ThemeActivityLoadTexture");
            if (uiTexture != null && texture != null && uiTexture.Texture == shownTexture)
                uiTexture.Texture = texture;
        });
        if (!isLoaded && defName.Length > 0)
            uiTexture.Texture = shownTexture = ResourceManager.LoadTexture(defName);
    }
}
