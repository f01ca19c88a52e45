namespace Movra.Game;

public static partial class XUtil
{
    public static Texture CreateQrCodeTexture(QrCode data, int pixelsPerModule) => new(data.ToBitmap(pixelsPerModule));

    /// <summary>
    /// Describes whether a player is online. With <paramref name="showDetailTime"/>, says for offline players how long
    /// ago they last signed in.
    /// </summary>
    /// <param name="lastLoginTime">Unix time in seconds; 0 if unknown.</param>
    public static string GetOnlineDesc(bool isOnline, int lastLoginTime, bool showDetailTime)
    {
        if (isOnline)
            return $"[36A756]{Localization.Get("word_onLine")}[-]";
        if (lastLoginTime == 0 || !showDetailTime)
            return Localization.Get("word_offLine");
        return ZubUnionController.GetSecondsBetwenTo(
            TimeMgr.instance.UnixTimeStampToDateTime(lastLoginTime), TimeMgr.instance.serverUTCTime);
    }
}
