using Movra.Engine;
using Movra.Engine.Assets;
using Movra.Engine.Drawing;
using Movra.Engine.Templates;
using Movra.Game;

namespace Movra.Desktop;

/// <summary>
/// What the first minute is made of. It is read on other threads while the window opens and the player looks at the title.
/// </summary>
public static class FirstAssets
{
    private const string Buildings = "models/building";

    /// <summary>In the order in which they are seen; those from the frames on belong to the first screens above the city.</summary>
    private static readonly string[] s_atlases =
    [
        "atlases/ui", "atlases/title", "atlases/icons", "atlases/islands", "atlases/city", "atlases/entrances", "atlases/portraits",
        "atlases/figures", "atlases/heroes", "atlases/frames", "atlases/items", "atlases/shop", "atlases/props",
    ];
    private static readonly string[] s_scenes =
    [
        "UI/LogoUI", "UI/UpdateUI", "scenes/title", "UI/PlatformLoginUI", "UI/ZhuChengUI", "UI/UIMainUI", "scenes/zhucheng_cto",
    ];

    /// <summary>Who walks and lies about in the city, and the story that a new lord is told there.</summary>
    private static readonly string[] s_life = ["models/city/woodcutter", "models/figure/goblin", "chest", "mubei", "UI/HistoricalBackgroundUI"];
    private static readonly string[] s_music = ["sound/music_main", "sound/music_battle"];

    public static void Read()
    {
        var buildings = Directory.EnumerateFiles(Path.Combine(GameHost.Current.Options.ContentFolder, Buildings))
            .Select(static file => $"{Buildings}/{Path.GetFileNameWithoutExtension(file)}");
        // On two threads only: more would hold up the game, which begins meanwhile, at the runtime's locks.
        ReadInOrder<SpriteAtlas>(s_atlases).ContinueWith(_ => ReadInOrder<AudioClip>(s_music));
        ReadInOrder<Template>(s_scenes.Concat(buildings).Concat(s_life));
    }

    /// <summary>Brings what the title shows to the graphics device: for the thread that opened the window.</summary>
    public static void SendToDevice()
    {
        Lights.Current.Prepare();
        foreach (var atlas in s_atlases[..2])
            _ = AssetStore.Current.Load<SpriteAtlas>(atlas)?.Texture.DeviceId;
    }

    /// <summary>On a thread of its own: those of the pool serve the game's requests meanwhile.</summary>
    private static Task ReadInOrder<T>(IEnumerable<string> paths) where T : Asset
    {
        var store = AssetStore.Current;
        return Task.Factory.StartNew(() =>
        {
            ComponentTypes.AddAssembly(typeof(GlobalManager).Assembly);
            foreach (var path in paths)
                store.Load<T>(path);
        }, TaskCreationOptions.LongRunning);
    }
}
