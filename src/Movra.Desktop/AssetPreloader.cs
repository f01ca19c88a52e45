using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;
using Movra.Game;

namespace Movra.Desktop;

/// <summary>
/// What the first minute is made of. It is read on other threads while the window opens and the player looks at the
/// title.
/// </summary>
public static class AssetPreloader
{
    private const string Buildings = "models/building";

    private static readonly string[] s_titleAtlases = ["atlases/ui", "atlases/title"];

    /// <summary>
    /// In the order in which they are seen; those from the frames on belong to the first screens above the city.
    /// </summary>
    private static readonly string[] s_cityAtlases =
    [
        "atlases/icons", "atlases/islands", "atlases/city", "atlases/entrances", "atlases/portraits", "atlases/figures",
        "atlases/heroes",
        "atlases/frames", "atlases/items", "atlases/shop", "atlases/props",
    ];
    private static readonly string[] s_scenes =
    [
        "UI/LogoUI", "UI/UpdateUI", "scenes/title", "UI/PlatformLoginUI", "UI/ZhuChengUI", "UI/UIMainUI",
        "scenes/zhucheng_cto",
    ];

    /// <summary>Who walks and lies about in the city, and the story that a new lord is told there.</summary>
    private static readonly string[] s_life = ["models/city/woodcutter", "models/figure/goblin", "chest", "mubei",
        "UI/HistoricalBackgroundUI"];

    /// <summary>
    /// On two threads only: more would hold up the game, which begins meanwhile, at the runtime's locks.
    /// </summary>
    public static void Read()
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
            Load<Template>([.. s_scenes, .. buildings, .. s_life]);
        });

        void Load<T>(params ReadOnlySpan<string> paths) where T : Asset
        {
            foreach (var path in paths)
                store.Load<T>(path);
        }

        // On threads of their own: those of the pool serve the game's requests meanwhile.
        static void Start(Action read) => Task.Factory.StartNew(read, TaskCreationOptions.LongRunning);
    }

    /// <summary>Brings what the title shows to the graphics device: for the thread that opened the window.</summary>
    public static void SendToDevice()
    {
        Lights.Current.Prepare();
        foreach (var atlas in s_titleAtlases)
            _ = AssetStore.Current.Load<SpriteAtlas>(atlas)?.Texture.DeviceId;
    }
}
