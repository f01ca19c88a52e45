namespace Movra.Game;

public sealed partial class GlobalManager
{
    public static AudioClip? LoadAudioClip(string path) => ResourceManager.LoadAudioClip(path);

    /// <summary>Hands an asset to a callback: before this returns when it is there, else once it is loaded.</summary>
    /// <returns>Whether it was there.</returns>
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
    /// Puts a texture on a widget, with another one until it is there and in its place when it is missing. One that
    /// comes after the widget got another picture is too late.
    /// </summary>
    public void LoadBundleTexture(Picture uiTexture, string name, string defName)
    {
        var meanwhile = uiTexture.Texture;
        var isThere = LoadBundleAsset<Texture>(name, texture =>
        {
            if (texture == null)
                LogError($"Texture:{name} not find,error from GlobalManager.ThemeActivityLoadTexture");
            if (uiTexture != null && texture != null && uiTexture.Texture == meanwhile)
                uiTexture.Texture = texture;
        });
        if (!isThere && defName.Length > 0)
            uiTexture.Texture = meanwhile = ResourceManager.LoadTexture(defName);
    }
}
