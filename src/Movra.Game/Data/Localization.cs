namespace Movra.Game;

public static class Localization
{
    /// <summary>The text of a key in the player's language; the key itself when there is none.</summary>
    public static string Get(string key) => LocalizationMgr.Get(key);
}
