namespace Movra.Game;

public static partial class XUtil
{
    public static Texture CreateQrCodeTexture(QrCode data, int pixelsPerModule) => new(data.ToPixels(pixelsPerModule));

    /// <summary>Whether a player is online, or how long ago that was.</summary>
    /// <param name="lastLoginTime">In unix seconds; 0 when it isn't known.</param>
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
