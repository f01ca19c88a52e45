namespace Movra.Game;

/// <summary>
/// Loads the assets of the heroes' screens on another thread, so that opening these screens doesn't stop the game.
/// </summary>
public static class HeroAssets
{
    private static readonly string[] s_screens = ["UI/AllHeroListUI", "UI/HeroUI", "preview_hero"];

    // Keeps the templates in use, because the city unloads unused assets every half minute.
    private static readonly Template?[] s_loadedTemplates = new Template?[s_screens.Length];

    /// <summary>Loads the list of heroes and the screen of a single hero, with the atlases of the portraits.</summary>
    public static Task PreloadScreens() => LoadInBackground(static store =>
    {
        store.FindSprite("hero_ground_0");
        store.FindSprite("portrait_warrior");
        for (var i = 0; i < s_screens.Length; i++)
            s_loadedTemplates[i] = store.Load<Template>(s_screens[i]);
    });

    /// <summary>Loads the heroes' figures in the given order.</summary>
    public static void PreloadFigures(IEnumerable<string> heroIds)
    {
        var paths = heroIds.Select(static id => ConfigManager.GetConfig("hero", id)?.GetString("res_path"))
            .OfType<string>().ToList();
        LoadInBackground(store => paths.ForEach(path => store.Load<Template>(path)));
    }

    /// <summary>
    /// Loads assets on a thread of its own, because the pool's threads are needed for the game's requests.
    /// </summary>
    private static Task LoadInBackground(Action<AssetStore> read)
    {
        var store = AssetStore.Current;
        return Task.Factory.StartNew(() => read(store), TaskCreationOptions.LongRunning);
    }
}
