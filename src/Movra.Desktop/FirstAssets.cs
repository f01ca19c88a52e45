using Movra.Engine;
using Movra.Engine.Assets;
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
    private static readonly string[] s_screens =
        ["scenes/start", "UI/LogoUI", "UI/UpdateUI", "UI/PlatformLoginUI", "UI/ZhuChengUI", "UI/UIMainUI"];
    private static readonly string[] s_scenes = ["scenes/title", "scenes/zhucheng_cto"];

    /// <summary>Who walks and lies about in the city, and the story that a new lord is told there.</summary>
    private static readonly string[] s_life = ["models/city/woodcutter", "models/figure/goblin", "chest", "mubei", "UI/HistoricalBackgroundUI"];
    private static readonly string[] s_music = ["sound/music_main", "sound/music_battle"];

    public static void Read()
    {
        var buildings = Directory.EnumerateFiles(Path.Combine(GameHost.Current.Options.ContentFolder, Buildings))
            .Select(static file => $"{Buildings}/{Path.GetFileNameWithoutExtension(file)}");
        ReadInOrder<SpriteAtlas>(s_atlases);
        ReadInOrder<Template>(s_screens);
        ReadInOrder<Template>(s_scenes.Concat(buildings).Concat(s_life));
        ReadInOrder<AudioClip>(s_music);
    }

    /// <summary>On a thread of its own: those of the pool serve the game's requests meanwhile.</summary>
    private static void ReadInOrder<T>(IEnumerable<string> paths) where T : Asset
    {
        var store = AssetStore.Current;
        Task.Factory.StartNew(() =>
        {
            ComponentTypes.AddAssembly(typeof(GlobalManager).Assembly);
            foreach (var path in paths)
                store.Load<T>(path);
        }, TaskCreationOptions.LongRunning);
    }
}
