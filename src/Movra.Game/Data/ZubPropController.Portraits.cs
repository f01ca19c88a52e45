using System.Runtime.CompilerServices;
using Movra.Protocol;

namespace Movra.Game;

// Uploads, downloads and shows the portraits of players.
public partial class ZubPropController
{
    private const int MaxPictureBytes = 8 << 20, MaxPortraits = 100;
    private const float PortraitCacheSeconds = 60;

    /// <summary>The id of the player whose uploaded portrait a widget shows or is waiting for.</summary>
    private static readonly ConditionalWeakTable<Picture, string> s_shownPlayers = [];

    /// <summary>
    /// The task that decodes the latest portrait. Portraits are decoded one at a time to limit the use of memory.
    /// </summary>
    private static Task s_lastDecoding = Task.CompletedTask;

    /// <summary>
    /// Downloaded portraits by player id. A chat may show the same player fifty times, but needs only one texture.
    /// </summary>
    private readonly Dictionary<string, (StepRoutine<Texture> Fetch, double Since)> m_portraits = [];

    /// <summary>Uploads the player's own portrait.</summary>
    public void UploadHeadIcon(byte[] bytes, XCallbackFunc? cb)
    {
        Log.Info($"bytes:{bytes.Length}");
        StartRoutine(IUploadPic(bytes, cb));
    }

    /// <summary>
    /// Shows a standard portrait, and replaces it with the player's uploaded portrait once that is loaded.
    /// </summary>
    public void ShowPortrait(Picture widget, string standardPortrait, string? uploaderId)
    {
        // Clears the widget if it showed another player. Otherwise, that player's uploaded portrait would stay if both
        // have the same standard portrait.
        if (!s_shownPlayers.TryGetValue(widget, out var previousUploader)
            ? uploaderId != null
            : previousUploader != uploaderId)
            widget.Image = "";
        s_shownPlayers.Remove(widget);
        widget.Image = standardPortrait;
        if (uploaderId != null)
            StartRoutine(GetPlayerHead(uploaderId, widget));
    }

    /// <summary>Shows a player's uploaded portrait. If it can't be loaded, the widget doesn't change.</summary>
    public IEnumerator GetPlayerHead(string uidk, Picture widget)
    {
        s_shownPlayers.AddOrUpdate(widget, uidk);
        if (!m_portraits.TryGetValue(uidk, out var portrait) || Time.RealNow - portrait.Since > PortraitCacheSeconds)
        {
            if (m_portraits.Count >= MaxPortraits)
                m_portraits.Clear();
            m_portraits[uidk] = portrait = (this.StartStepRoutine<Texture>(DownloadPortrait(uidk)), Time.RealNow);
        }
        while (!portrait.Fetch.isOver && this != null)
            yield return null;
        if (widget == null || portrait.Fetch.Value is not { } texture
            || !s_shownPlayers.TryGetValue(widget, out var shownPlayer)
            || shownPlayer != uidk)
            yield break;
        widget.Texture = texture;
        widget.Uv = new Rect(0, 0, 1, 1);
    }

    /// <summary>
    /// Downloads a portrait and yields its texture. Checks the file first, because it may be malicious.
    /// </summary>
    private static IEnumerator DownloadPortrait(string uidk)
    {
        var url = ResourceManager.picUrl.Replace("{0}", Uri.EscapeDataString(uidk));
        var request = WebRequest.Get($"{url}?n={new DateTimeOffset(DeviceClock.UtcNow).ToUnixTimeSeconds()}");
        request.MaxReplyBytes = MaxPictureBytes;
        yield return request.Send();
        if (!request.IsSuccess)
            yield break;
        while (!s_lastDecoding.IsCompleted)
            yield return null;
        var file = request.Bytes;
        var decoding = Task.Run(() =>
            Bitmap.Decode(Portrait.Sanitize(file)
                ?? throw new InvalidDataException("it is no valid picture of an allowed size")));
        s_lastDecoding = decoding;
        while (!decoding.IsCompleted)
            yield return null;
        if (decoding.IsCompletedSuccessfully)
            yield return new Texture(decoding.Result);
        else
            Log.Warning($"the portrait of {uidk} is broken: {decoding.Exception?.InnerException?.Message}");
    }

    private IEnumerator IUploadPic(byte[] bytes, XCallbackFunc? cb)
    {
        UINetworkLoading.Show("");
        var upload = this.StartStepRoutine<PostResult>(GlobalManager.instance.http.UploadAsync(
            ResourceManager.serverUrl.TrimEnd('/') + "/proxy.php?method=LordAction.uploadAvatar", "avatar", bytes));
        yield return upload.routineHandle;
        UINetworkLoading.Hide("");
        if (upload.Value is not { error: "ok" } result)
            yield break;
        var reply = JsonTree.ParseReceived(result.text) ?? JsonTree.Empty;
        var msg = reply.GetString("msg");
        Log.Info("pic:" + msg);
        if (msg != "success")
        {
            UIMgr.instance.ShowMessage(Localization.Get(msg));
            yield break;
        }
        m_portraits.Remove(uidk);
        UIMgr.instance.ShowMessage(Localization.Get("msg_new_avator"));
        cb?.Invoke(reply.GetSubJsonTree("info", JsonTree.Empty));
    }
}
