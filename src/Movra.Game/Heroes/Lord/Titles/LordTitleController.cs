namespace Movra.Game;

/// <summary>The title that the lord bears.</summary>
public class LordTitleController : LordControllerBase
{
    public static bool OPEN { get; } = true;

    /// <summary>The reply has the owned titles as its keys.</summary>
    public void GetLordTitleView(UIEventCallback? cb) => Request("LordAction.lordTitleView", null, cb);

    public void GetLordTitleView(XUIEventCallback? cb) => GetLordTitleView(reply => cb?.Callback(reply));

    /// <param name="titleId">Empty to go without.</param>
    public void SetLordTitle(string? titleId, XUIEventCallback? cb) => Request(
        "LordAction.setLordTitle", string.IsNullOrEmpty(titleId) ? null : JsonTree.Create("title", titleId),
        reply => cb?.Callback(reply));

    public string GetLordTitle() => Store.GetString("lord.title");

    /// <summary>Writes the store without telling anybody.</summary>
    public void SetLordTitle(string titleId) => Store.SetString("lord.title", titleId, fireEvent: false);
}
