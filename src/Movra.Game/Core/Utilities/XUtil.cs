using System.Security.Cryptography;
using System.Text;
using Movra.Protocol;
using Shell.Pb3;

namespace Movra.Game;

/// <summary>Small helper methods for the whole client.</summary>
public static partial class XUtil
{
    private const int Kilo = 1024;
    private const int Mega = Kilo * Kilo;

    /// <summary>Formats a size as a short text: "512", "1.5K", "3.0M".</summary>
    public static string FormatBytes(int bytes) => bytes switch
    {
        > Mega => Invariant($"{(float)bytes / Mega:F1}M"),
        > Kilo => Invariant($"{(float)bytes / Kilo:F1}K"),
        _ => Invariant($"{bytes}"),
    };

    public static string CalMD5(byte[] data) => Convert.ToHexStringLower(MD5.HashData(data));

    public static string Base64Encode(string text) => Convert.ToBase64String(Encoding.UTF8.GetBytes(text));

    public static string UrlEncode(string text) => Uri.EscapeDataString(text);

    public static float RoundToN(float f, int n)
    {
        var scale = MathF.Pow(10, n);
        return MathF.Round(f * scale) / scale;
    }

    /// <summary>Returns the device's time in unix seconds.</summary>
    public static int GetUnixTimeStamp() => (int)(DeviceClock.UtcNow - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>Returns the name by which the server knows this platform.</summary>
    public static string GetRefPlatform() => "U3D_APP_ANDROID";

    /// <summary>
    /// Returns the name of a socket message in the protocol's schema, or an empty string if the message is unknown.
    /// </summary>
    public static string GetProtoEnumOriginalName(Proto.Types.No value) => SocketMessages.NameOf((int)value);

    private static string Invariant(FormattableString text) => FormattableString.Invariant(text);
}
