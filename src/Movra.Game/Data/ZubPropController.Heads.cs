using System.Runtime.CompilerServices;
using Movra.Protocol;

namespace Movra.Game;

// Portraits of players.
public partial class ZubPropController
{
    private const int MaxPictureBytes = 8 << 20, MaxHeads = 100;
    private const float KeepHeads = 60;

    /// <summary>Whose portrait a widget is to show.</summary>
    private static readonly ConditionalWeakTable<Picture, string> s_shown = [];

    /// <summary>
    /// The last portrait that was read. They take turns, as what each needs meanwhile would add up.
    /// </summary>
    private static Task s_decoding = Task.CompletedTask;

    /// <summary>One texture a lord: a chat can show him fifty times.</summary>
    private readonly Dictionary<string, (StepRoutine<Texture> Fetch, double Since)> m_heads = [];

    /// <summary>Sends the player's own portrait.</summary>
    public void UploadHeadIcon(byte[] bytes, XCallbackFunc? cb)
    {
        Log.Info($"bytes:{bytes.Length}");
        StartRoutine(IUploadPic(bytes, cb));
    }

    /// <summary>
    /// Shows a lord's head, and in its place the portrait that he has uploaded, as soon as that is there.
    /// </summary>
    public void ShowHead(Picture widget, string sprite, string? uploadedBy)
    {
        // The row of a list may have shown another lord, whose portrait lies over the same head or is still on its way.
        if (!s_shown.TryGetValue(widget, out var before) ? uploadedBy != null : before != uploadedBy)
            widget.Image = "";
        s_shown.Remove(widget);
        widget.Image = sprite;
        if (uploadedBy != null)
            StartRoutine(GetPlayerHead(uploadedBy, widget));
    }

    /// <summary>
    /// A step routine that shows a player's portrait; when it can't be had, the picture stays as it is.
    /// </summary>
    public IEnumerator GetPlayerHead(string uidk, Picture widget)
    {
        s_shown.AddOrUpdate(widget, uidk);
        if (!m_heads.TryGetValue(uidk, out var head) || Time.RealNow - head.Since > KeepHeads)
        {
            if (m_heads.Count >= MaxHeads)
                m_heads.Clear();
            m_heads[uidk] = head = (this.StartStepRoutine<Texture>(FetchHead(uidk)), Time.RealNow);
        }
        while (!head.Fetch.isOver && this != null)
            yield return null;
        if (widget == null || head.Fetch.Value is not { } texture || !s_shown.TryGetValue(widget, out var shown)
            || shown != uidk)
            yield break;
        widget.Texture = texture;
        widget.Uv = new Rect(0, 0, 1, 1);
    }

    /// <summary>A step routine whose result is the portrait. Whoever uploaded it may have wanted to do harm.</summary>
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
