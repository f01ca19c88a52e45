using Movra.Protocol;

namespace Movra.Game;

/// <summary>
/// Loads the atlases and templates of the world map in the background while clouds cover the screen, so that the map
/// opens without delays.
/// </summary>
public static class MapAssets
{
    // One sprite of each atlas that the first view needs.
    private static readonly string[] s_sprites = ["map_touch", "9", "map_goblin_stand_01", "Cloud_1_01", "flag_UN"];

    /// <summary>
    /// Starts loading on separate threads, because the game's requests need the thread pool at the same time.
    /// </summary>
    public static void Preload()
    {
        if (!GameHost.Current.HasWindow)
            return;
        AtlasUploader.UploadInBackground(s_sprites);
        var store = AssetStore.Current;
        // Builds the schema of the socket messages, so that the map's first message doesn't have to wait for it.
        Task.Factory.StartNew(static () => SocketMessages.Bodies, TaskCreationOptions.LongRunning);
        Task.Factory.StartNew(() =>
        {
            foreach (var path in XMapScroller.Templates.Prepend("UI/" + UIWorldMap.Screen))
                store.Load<Template>(path);
        }, TaskCreationOptions.LongRunning);
    }
}
