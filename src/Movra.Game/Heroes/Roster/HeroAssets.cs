namespace Movra.Game;

/// <summary>Reads on another thread what the heroes' screens would otherwise stop for.</summary>
public static class HeroAssets
{
    private static readonly string[] s_screens = ["UI/AllHeroListUI", "UI/HeroUI", "preview_hero"];

    // The city lets go of what nobody holds, every half minute.
    private static readonly Template?[] s_kept = new Template?[s_screens.Length];

    /// <summary>The list and a hero's screen, with the atlases of the heads.</summary>
    public static Task PreloadScreens() => Read(static store =>
    {
        store.FindSprite("hero_ground_0");
        store.FindSprite("portrait_warrior");
        for (var i = 0; i < s_screens.Length; i++)
            s_kept[i] = store.Load<Template>(s_screens[i]);
    });

    /// <summary>The figures of heroes, in their order.</summary>
    public static void PreloadFigures(IEnumerable<string> heroIds)
    {
        var paths = heroIds.Select(static id => ConfigManager.GetConfig("hero", id)?.GetString("res_path"))
            .OfType<string>().ToList();
        Read(store => paths.ForEach(path => store.Load<Template>(path)));
    }

    /// <summary>On a thread of its own: those of the pool serve the game's requests meanwhile.</summary>
    private static Task Read(Action<AssetStore> read)
    {
        var store = AssetStore.Current;
        return Task.Factory.StartNew(() => read(store), TaskCreationOptions.LongRunning);
    }
}
