using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;
using Movra.Game;

namespace Movra.Desktop;

/// <summary>
/// Loads the assets for the first minute of the game on other threads, while the window opens and the player looks at
/// the title.
/// </summary>
public static class AssetPreloader
{
    private const string Buildings = "models/building";

    private static readonly string[] s_titleAtlases = ["atlases/ui", "atlases/title"];

    /// <summary>
    /// The atlases of the city, in the order in which they are needed. Those from "frames" on are for the first screens
    /// that open in the city.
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

    /// <summary>Models that move or lie around in the city, and the screen that tells new players the story.</summary>
    private static readonly string[] s_cityLife = ["models/city/woodcutter", "models/figure/goblin", "chest", "mubei",
        "UI/HistoricalBackgroundUI"];

    /// <summary>
    /// Loads the assets on two threads. More threads would compete with the starting game for the runtime's locks.
    /// </summary>
    public static void Preload()
    {
        var buildings = Directory.EnumerateFiles(Path.Combine(GameHost.Current.Options.ContentFolder, Buildings))
            .Select(static file => $"{Buildings}/{Path.GetFileNameWithoutExtension(file)}");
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
            Load<Template>([.. s_firstTemplates, .. buildings, .. s_cityLife]);
        });

        void Load<T>(params ReadOnlySpan<string> paths) where T : Asset
        {
            foreach (var path in paths)
                store.Load<T>(path);
        }

        // Uses separate threads, because those of the thread pool handle the game's requests at the same time.
        static void Start(Action read) => Task.Factory.StartNew(read, TaskCreationOptions.LongRunning);
    }

    /// <summary>
    /// Uploads the textures of the title to the graphics device. Call this on the thread that opened the window.
    /// </summary>
    public static void UploadTitle()
    {
        Lights.Current.Prepare();
        foreach (var atlas in s_titleAtlases)
            _ = AssetStore.Current.Load<SpriteAtlas>(atlas)?.Texture.DeviceId;
    }
}
