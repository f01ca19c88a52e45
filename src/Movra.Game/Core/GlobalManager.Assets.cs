namespace Movra.Game;

public sealed partial class GlobalManager
{
    public static AudioClip? LoadAudioClip(string path) => ResourceManager.LoadAudioClip(path);

    /// <summary>
    /// Passes an asset to a callback: immediately if the asset is on this machine, otherwise after loading it.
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
            StartRoutine(Later());
        return false;

        IEnumerator Later()
        {
            var load = this.StartStepRoutine<T>(ResourceManager.LoadAssetAsync<T>(name));
            yield return load.routineHandle;
            callBack?.Invoke(load.Value);
        }
    }

    /// <summary>
    /// Shows a texture on a widget once it is loaded. Until then, or if it is missing, the widget shows the default
    /// texture. If the widget has been given another texture meanwhile, that one stays.
    /// </summary>
    public void LoadBundleTexture(Picture uiTexture, string name, string defName)
    {
        var placeholder = uiTexture.Texture;
        var isLoaded = LoadBundleAsset<Texture>(name, texture =>
        {
            if (texture == null)
                LogError($"Texture:{name} not find,error from GlobalManager.ThemeActivityLoadTexture");
            if (uiTexture != null && texture != null && uiTexture.Texture == placeholder)
                uiTexture.Texture = texture;
        });
        if (!isLoaded && defName.Length > 0)
            uiTexture.Texture = placeholder = ResourceManager.LoadTexture(defName);
    }
}
