namespace Movra.Game;

// Portraits of players.
public partial class ZubPropController
{
    private const int LargestPicture = 8 << 20;

    /// <summary>Sends the player's own portrait.</summary>
    public void UploadHeadIcon(byte[] bytes, XCallbackFunc? cb)
    {
        Log.Info($"bytes:{bytes.Length}");
        StartRoutine(IUploadPic(bytes, cb));
    }

    /// <summary>A step routine that shows a player's portrait; when it can't be had, the picture stays as it is.</summary>
    public IEnumerator GetPlayerHead(string uidk, Picture widget)
    {
        var address = ResourceManager.picUrl.Replace("{0}", Uri.EscapeDataString(uidk));
        var request = WebRequest.Get($"{address}?n={new DateTimeOffset(DeviceClock.UtcNow).ToUnixTimeSeconds()}");
        request.MaxBytes = LargestPicture;
        yield return request.Send();
        if (!request.IsSuccess || widget == null)
            yield break;
        try
        {
            widget.Texture = new Texture(Pixels.Decode(request.Bytes));
            widget.Uv = new Rect(0, 0, 1, 1);
        }
        catch (InvalidDataException e)
        {
            Log.Warning($"the portrait of {uidk} is broken: {e.Message}");
        }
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
        var reply = JsonTree.Parse(result.text) ?? JsonTree.Empty;
        var msg = reply.GetString("msg");
        Log.Info("pic:" + msg);
        if (msg != "success")
        {
            UIMgr.instance.ShowMessage(Localization.Get(msg));
            yield break;
        }
        UIMgr.instance.ShowMessage(Localization.Get("msg_new_avator"));
        cb?.Invoke(reply.GetSubJsonTree("info", JsonTree.Empty));
    }
}
