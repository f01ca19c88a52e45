namespace Movra.Game;

public partial class ResourceManager
{
    private static readonly string[] s_tableFolders = ["config/", "localization/", ""];

    /// <summary>The text of a table; empty when there is none.</summary>
    public static string LoadTextFromZip(string path) => FindTable(path)?.Text ?? "";

    /// <summary>The bytes of a binary table.</summary>
    public static byte[]? LoadBytesFromZip(string path) => FindTable(path)?.Bytes;

    public static Font? LoadFont(string path)
    {
        Log.Info("load font :" + path);
        return Load<Font>(path);
    }

    /// <summary>A step routine that brings a language's texts; its result is "ok", an error, or nothing when they ship with the program.</summary>
    public static IEnumerator DownloadLocalizationAssetBundle(string language)
    {
        yield break;
    }

    private static TextAsset? FindTable(string path)
    {
        foreach (var folder in s_tableFolders)
        {
            if (AssetStore.Current.Load<TextAsset>(folder + path) is { } table)
                return table;
        }
        Log.Info("fail to find resource " + path);
        return null;
    }
}
