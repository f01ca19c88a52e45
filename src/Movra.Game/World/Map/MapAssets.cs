using Movra.Protocol;

namespace Movra.Game;

/// <summary>
/// Reads the atlases and templates of the world map while the clouds close, so that it needn't stop for one after the
/// other.
/// </summary>
public static class MapAssets
{
    // One of each atlas that the first view has.
    private static readonly string[] s_sprites = ["map_touch", "9", "map_goblin_stand_01", "Cloud_1_01", "flag_UN"];

    /// <summary>On threads of their own: those of the pool serve the game's requests meanwhile.</summary>
    public static void Preload()
    {
        if (!GameHost.Current.HasWindow)
            return;
        DeviceAtlases.Send(s_sprites);
        var store = AssetStore.Current;
        // The map's first message would else wait until the schema is built.
        Task.Factory.StartNew(static () => SocketMessages.Bodies, TaskCreationOptions.LongRunning);
        Task.Factory.StartNew(() =>
        {
            foreach (var path in XMapScroller.Templates.Prepend("UI/" + UIWorldMap.Screen))
                store.Load<Template>(path);
        }, TaskCreationOptions.LongRunning);
    }
}
