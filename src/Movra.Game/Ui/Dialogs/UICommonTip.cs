namespace Movra.Game;

/// <summary>A notice with a title and a text.</summary>
public class UICommonTip : XUI
{
    /// <summary>Shows a notice of two text keys.</summary>
    /// <param name="cb">Called when it closes, however that is.</param>
    public static void ShowUI(string title, string content, UIEventCallback? cb, string? errorCode = null, JsonTree? data = null) =>
        UIMgr.instance.ShowUI("CommonTipUI", JsonTree.Create("title", title, "content", content, "callback", cb, "errorCode", errorCode, "data", data));

    /// <summary>As <see cref="ShowUI"/>; the routine ends when the player has closed it.</summary>
    public static IEnumerator ShowCommonTipAsync(string title, string content, string errorCode)
    {
        var closed = false;
        ShowUI(title, content, _ => closed = true, errorCode);
        while (!closed)
            yield return null;
        yield return "ok";
    }
}
