namespace Movra.Game;

/// <summary>
/// Brings atlases to the graphics device while something else is awaited. Each would else be sent when it is first
/// seen, and hold up the first frame of a screen.
/// </summary>
public static class DeviceAtlases
{
    /// <summary>
    /// Those of some sprites, read on threads of their own: those of the pool serve the game's requests meanwhile.
    /// </summary>
    public static void Send(params ReadOnlySpan<string> sprites)
    {
        if (!GameHost.Current.HasWindow)
            return;
        var store = AssetStore.Current;
        foreach (var sprite in sprites)
            GlobalManager.instance.StartRoutine(
                Send(Task.Factory.StartNew(() => store.FindSprite(sprite)?.Atlas, TaskCreationOptions.LongRunning)));
    }

    private static IEnumerator Send(Task<SpriteAtlas?> reading)
    {
        // The game may have begun before its window is open.
        while (!reading.IsCompleted || WindowHost.Current == null)
            yield return null;
        if (reading is { IsCompletedSuccessfully: true, Result: { IsDestroyed: false } atlas })
            _ = atlas.Texture.DeviceId;
    }
}
