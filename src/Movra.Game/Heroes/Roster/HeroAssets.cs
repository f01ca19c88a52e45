namespace Movra.Game;

/// <summary>
/// Loads the assets of the hero screens in the background, so that opening these screens doesn't freeze the game.
/// </summary>
public static class HeroAssets
{
    private static readonly string[] s_screens = ["UI/AllHeroListUI", "UI/HeroUI", "preview_hero"];

    // Keeps references to the templates, because the city unloads unused assets every half minute.
    private static readonly Template?[] s_loadedTemplates = new Template?[s_screens.Length];

    /// <summary>
    /// Loads the templates of the hero list and of the screen for a single hero, and the images with the heroes'
    /// portraits and their backgrounds.
    /// </summary>
    public static Task PreloadScreens() => LoadInBackground(static store =>
    {
        store.FindSprite("hero_ground_0");
        store.FindSprite("portrait_warrior");
        for (var i = 0; i < s_screens.Length; i++)
            s_loadedTemplates[i] = store.Load<Template>(s_screens[i]);
    });

    /// <summary>Loads the 3D figures of the heroes, in the given order.</summary>
    public static void PreloadFigures(IEnumerable<string> heroIds)
    {
        var paths = heroIds.Select(static id => ConfigManager.GetConfig("hero", id)?.GetString("res_path"))
            .OfType<string>().ToList();
        LoadInBackground(store => paths.ForEach(path => store.Load<Template>(path)));
    }

    /// <summary>
    /// Loads assets on a separate thread, because the thread pool is needed for requests to the server.
    /// </summary>
    private static Task LoadInBackground(Action<AssetStore> load)
    {
        var store = AssetStore.Current;
        return Task.Factory.StartNew(() => load(store), TaskCreationOptions.LongRunning);
    }
}
