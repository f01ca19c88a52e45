namespace Movra.Game;

/// <summary>Reads the atlases and templates of the world map while the clouds close, so that it needn't stop for one after the other.</summary>
public static class MapAssets
{
    // One of each atlas that the first view has.
    private static readonly string[] s_sprites = ["map_touch", "9", "map_goblin_stand_01", "Cloud_1_01", "flag_UN"];

    /// <summary>On threads of their own: those of the pool serve the game's requests meanwhile.</summary>
    public static void Read()
    {
        if (!GameHost.Current.HasWindow)
            return;
        var store = AssetStore.Current;
        foreach (var sprite in s_sprites)
            GlobalManager.instance.StartRoutine(
                SendToDevice(Task.Factory.StartNew(() => store.FindSprite(sprite)?.Atlas, TaskCreationOptions.LongRunning)));
        Task.Factory.StartNew(() =>
        {
            foreach (var path in XMapScroller.Templates.Prepend("UI/" + UIWorldMap.Screen))
                store.Load<Template>(path);
        }, TaskCreationOptions.LongRunning);
    }

    // A texture is sent when it is first asked for, which would else be in the map's first frame.
    private static System.Collections.IEnumerator SendToDevice(Task<SpriteAtlas?> reading)
    {
        while (!reading.IsCompleted)
            yield return null;
        if (reading is { IsCompletedSuccessfully: true, Result: { IsDestroyed: false } atlas })
            _ = atlas.Texture.DeviceId;
    }
}
