namespace Movra.Game;

/// <summary>A notice with a title and a text.</summary>
public class UICommonTip : XUI
{
    /// <summary>Shows a notice of two text keys.</summary>
    /// <param name="cb">Called when it closes, however that is.</param>
    public static void ShowUI(string title, string content, UIEventCallback? cb, string? errorCode = null, JsonTree? data = null) =>
        UIMgr.instance.ShowUI("CommonTipUI", JsonTree.Create("title", title, "content", content, "callback", cb, "errorCode", errorCode, "data", data));
}
