namespace Movra.Game;

/// <summary>
/// Uploads atlases to the graphics device in advance, while the game is waiting for something else. Otherwise each
/// atlas would be uploaded when it is first seen, and delay the first frame of a screen.
/// </summary>
public static class AtlasUploader
{
    /// <summary>
    /// Uploads the atlases of the given sprites. Reads them on dedicated threads, because the thread pool is busy with
    /// the game's requests.
    /// </summary>
    public static void UploadInBackground(params ReadOnlySpan<string> sprites)
    {
        if (!GameHost.Current.HasWindow)
            return;
        var store = AssetStore.Current;
        foreach (var sprite in sprites)
            GlobalManager.instance.StartRoutine(
                Upload(Task.Factory.StartNew(() => store.FindSprite(sprite)?.Atlas, TaskCreationOptions.LongRunning)));
    }

    private static IEnumerator Upload(Task<SpriteAtlas?> reading)
    {
        // The game may start before its window is open.
        while (!reading.IsCompleted || WindowHost.Current == null)
            yield return null;
        if (reading is { IsCompletedSuccessfully: true, Result: { IsDestroyed: false } atlas })
            _ = atlas.Texture.DeviceId;
    }
}
