using System.Security.Cryptography;
using System.Text;

namespace Movra.Game;

/// <summary>The cipher that the server expects of some texts.</summary>
public static class AESHelper
{
    /// <summary>Enciphers a text; it throws rather than give a text back in the clear.</summary>
    /// <param name="key">Its first eight characters count.</param>
    /// <param name="iv">Eight characters.</param>
    public static string Encrypt(string str, string key, string iv)
    {
        if (key.Length < 8)
            throw new ArgumentException("a key has at least eight characters", nameof(key));
        using var cipher = DES.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key[..8]);
        return Convert.ToBase64String(cipher.EncryptCbc(Encoding.UTF8.GetBytes(str), Encoding.UTF8.GetBytes(iv)));
    }
}
