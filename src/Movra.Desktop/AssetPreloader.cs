using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;
using Movra.Game;

namespace Movra.Desktop;

/// <summary>
/// Loads the assets of the game's first minute in the background, while the window opens and the title screen is shown.
/// </summary>
public static class AssetPreloader
{
    private const string BuildingsFolder = "models/building";

    private static readonly string[] s_titleAtlases = ["atlases/ui", "atlases/title"];

    /// <summary>
    /// Atlases for the city, in order of their first use. The last row is for the first screens that open there.
    /// </summary>
    private static readonly string[] s_cityAtlases =
    [
        "atlases/icons", "atlases/islands", "atlases/city", "atlases/entrances", "atlases/portraits", "atlases/figures",
        "atlases/heroes",
        "atlases/frames", "atlases/items", "atlases/shop", "atlases/props",
    ];
    private static readonly string[] s_firstTemplates =
    [
        "UI/LogoUI", "UI/UpdateUI", "scenes/title", "UI/PlatformLoginUI", "UI/ZhuChengUI", "UI/UIMainUI",
        "scenes/zhucheng_cto",
    ];

    /// <summary>People and objects in the city, and the screen that tells new players the background story.</summary>
    private static readonly string[] s_otherCityTemplates =
        ["models/city/woodcutter", "models/figure/goblin", "chest", "mubei",
        "UI/HistoricalBackgroundUI"];

    /// <summary>
    /// Loads the assets on two threads. More threads would compete with the starting game for the runtime's locks.
    /// </summary>
    public static void Preload()
    {
        var buildings = Directory.EnumerateFiles(Path.Combine(GameHost.Current.Options.ContentFolder, BuildingsFolder))
            .Select(static file => $"{BuildingsFolder}/{Path.GetFileNameWithoutExtension(file)}");
        var store = AssetStore.Current;
        Start(() =>
        {
            Load<Font>("fonts/default_font");
            Load<SpriteAtlas>(s_titleAtlases);
            Load<AudioClip>("sound/music_main");
            Load<SpriteAtlas>(s_cityAtlases);
            Load<AudioClip>("sound/music_battle");
        });
        Start(() =>
        {
            ComponentTypes.AddAssembly(typeof(GlobalManager).Assembly);
            Load<Template>([.. s_firstTemplates, .. buildings, .. s_otherCityTemplates]);
        });

        void Load<T>(params ReadOnlySpan<string> paths) where T : Asset
        {
            foreach (var path in paths)
                store.Load<T>(path);
        }

        // Doesn't use the thread pool, which handles the game's requests at the same time.
        static void Start(Action loadAssets) => Task.Factory.StartNew(loadAssets, TaskCreationOptions.LongRunning);
    }

    /// <summary>
    /// Uploads the textures of the title screen to the graphics device. Call this on the thread that opened the window.
    /// </summary>
    public static void UploadTitle()
    {
        Lights.Current.Prepare();
        foreach (var atlas in s_titleAtlases)
            _ = AssetStore.Current.Load<SpriteAtlas>(atlas)?.Texture.DeviceId;
    }
}
