namespace Movra.Game;

public partial class ResourceManager
{
    /// <summary>An asset that can be had at once, or null.</summary>
    public static T? Load<T>(string res_path) where T : Asset
    {
        var asset = AssetStore.Current.Load<T>(res_path);
        if (asset == null && typeof(T) != typeof(AudioClip))
            Log.Warning($"fail to load prefab {res_path},{typeof(T).Name}");
        return asset;
    }

    /// <summary>A step routine whose result is the asset; none when it is missing.</summary>
    public static IEnumerator LoadAssetAsync<T>(string res_path) where T : Asset
    {
        yield return Load<T>(res_path);
    }

    public static Texture? LoadTexture(string path) => Load<Texture>(path);

    public static AudioClip? LoadAudioClip(string path) => Load<AudioClip>(path);
}
