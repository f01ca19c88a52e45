namespace Movra.Game;

/// <summary>
/// Shares texts, links, pictures and videos through the phone's share dialog or a messenger app. A desktop has neither,
/// so the text, link or file path is copied to the clipboard there.
/// </summary>
public class MessengerMgr : SdkBridge
{
    public const string Service = "com.ikestrum.messengerlib.MessengerLib";

    public static MessengerMgr instance => GetOrCreate<MessengerMgr>();

    public void SystemShareText(string title, string desc) => Share("SystemShare", title, desc);

    public void SystemShareImage(string title, string imageUrl) => Share(nameof(SystemShareImage), title, imageUrl);

    public void SystemShareVideo(string title, string videoUrl) => Share(nameof(SystemShareVideo), title, videoUrl);

    public void ShareLinkToMessenger(string link, string desc) => Share("SendShareMessage", desc, link);

    public void ShareImageToMessenger(string imageUrl) => Share(nameof(ShareImageToMessenger), imageUrl);

    public void ShareVideoToMessenger(string videoUrl) => Share(nameof(ShareVideoToMessenger), videoUrl);

    /// <param name="arguments">The arguments for the phone's service. The last one is the text, link or file path to
    /// share.</param>
    private static void Share(string method, params string[] arguments)
    {
        Device.Call(Service, method, arguments);
        if (Device is not DesktopServices)
            return;
        InputState.Current.Clipboard = arguments[^1];
        UIMgr.instance.ShowMessage("share_copied", true);
    }
}
