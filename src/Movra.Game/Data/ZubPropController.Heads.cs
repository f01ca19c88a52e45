using System.Runtime.CompilerServices;
using Movra.Protocol;

namespace Movra.Game;

// Portraits of players.
public partial class ZubPropController
{
    private const int MaxPictureBytes = 8 << 20, MaxHeads = 100;
    private const float HeadLifetime = 60;

    /// <summary>The id of the player whose portrait each widget should show.</summary>
    private static readonly ConditionalWeakTable<Picture, string> s_shownPlayers = [];

    /// <summary>
    /// The decoding of the latest portrait. Portraits are decoded one at a time to limit the use of memory.
    /// </summary>
    private static Task s_decoding = Task.CompletedTask;

    /// <summary>
    /// Downloaded portraits by player id. A chat may show the same player fifty times, but needs only one texture.
    /// </summary>
    private readonly Dictionary<string, (StepRoutine<Texture> Fetch, double Since)> m_heads = [];

    /// <summary>Uploads the player's own portrait.</summary>
    public void UploadHeadIcon(byte[] bytes, XCallbackFunc? cb)
    {
        Log.Info($"bytes:{bytes.Length}");
        StartRoutine(IUploadPic(bytes, cb));
    }

    /// <summary>
    /// Shows the standard head of a lord, and replaces it with the uploaded portrait once that is loaded.
    /// </summary>
    public void ShowHead(Picture widget, string sprite, string? uploadedBy)
    {
        // A reused row of a list may have belonged to another lord. That lord's portrait may still be visible or
        // loading.
        if (!s_shownPlayers.TryGetValue(widget, out var before) ? uploadedBy != null : before != uploadedBy)
            widget.Image = "";
        s_shownPlayers.Remove(widget);
        widget.Image = sprite;
        if (uploadedBy != null)
            StartRoutine(GetPlayerHead(uploadedBy, widget));
    }

    /// <summary>
    /// A step routine that shows a player's portrait. If the portrait can't be loaded, the widget doesn't change.
    /// </summary>
    public IEnumerator GetPlayerHead(string uidk, Picture widget)
    {
        s_shownPlayers.AddOrUpdate(widget, uidk);
        if (!m_heads.TryGetValue(uidk, out var head) || Time.RealNow - head.Since > HeadLifetime)
        {
            if (m_heads.Count >= MaxHeads)
                m_heads.Clear();
            m_heads[uidk] = head = (this.StartStepRoutine<Texture>(FetchHead(uidk)), Time.RealNow);
        }
        while (!head.Fetch.isOver && this != null)
            yield return null;
        if (widget == null || head.Fetch.Value is not { } texture || !s_shownPlayers.TryGetValue(widget, out var shown)
            || shown != uidk)
            yield break;
        widget.Texture = texture;
        widget.Uv = new Rect(0, 0, 1, 1);
    }

    /// <summary>
    /// A step routine that downloads a portrait and yields its texture. The file is checked first, because it may be
    /// malicious.
    /// </summary>
    private static IEnumerator FetchHead(string uidk)
    {
        var address = ResourceManager.picUrl.Replace("{0}", Uri.EscapeDataString(uidk));
        var request = WebRequest.Get($"{address}?n={new DateTimeOffset(DeviceClock.UtcNow).ToUnixTimeSeconds()}");
        request.MaxBytes = MaxPictureBytes;
        yield return request.Send();
        if (!request.IsSuccess)
            yield break;
        while (!s_decoding.IsCompleted)
            yield return null;
        var file = request.Bytes;
        var decoding = Task.Run(() =>
            Pixels.Decode(Portrait.Sanitize(file) ?? throw new InvalidDataException("no picture of a usual size")));
        s_decoding = decoding;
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
        m_heads.Remove(uidk);
        UIMgr.instance.ShowMessage(Localization.Get("msg_new_avator"));
        cb?.Invoke(reply.GetSubJsonTree("info", JsonTree.Empty));
    }
}
