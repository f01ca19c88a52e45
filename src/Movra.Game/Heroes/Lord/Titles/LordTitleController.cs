namespace Movra.Game;

/// <summary>Reads and changes the lord's title.</summary>
public class LordTitleController : LordControllerBase
{
    /// <summary>Whether the button that leads to the titles is shown.</summary>
    public static bool OPEN { get; } = true;

    /// <summary>Requests the titles that the player owns, which are the keys of the reply.</summary>
    public void GetLordTitleView(UIEventCallback? cb) => Request("LordAction.lordTitleView", null, cb);

    public void GetLordTitleView(XUIEventCallback? cb) => GetLordTitleView(reply => cb?.Callback(reply));

    /// <param name="titleId">The title to use; empty for none.</param>
    public void SetLordTitle(string? titleId, XUIEventCallback? cb) => Request(
        "LordAction.setLordTitle", string.IsNullOrEmpty(titleId) ? null : JsonTree.Create("title", titleId),
        reply => cb?.Callback(reply));

    public string GetLordTitle() => Store.GetString("lord.title");

    /// <summary>Sets the title in the store without firing a change event.</summary>
    public void SetLordTitle(string titleId) => Store.SetString("lord.title", titleId, fireEvent: false);
}
