using System.Security.Cryptography;
using System.Text;

namespace Movra.Game;

/// <summary>Encrypts texts as the server expects: with DES, not with AES.</summary>
public static class AESHelper
{
    /// <summary>Encrypts a text. If this fails, throws an exception and never returns the unencrypted text.</summary>
    /// <param name="key">Only the first eight characters are used.</param>
    /// <param name="iv">Must have eight characters.</param>
    public static string Encrypt(string str, string key, string iv)
    {
        if (key.Length < 8)
            throw new ArgumentException("a key has at least eight characters", nameof(key));
        using var cipher = DES.Create();
        cipher.Key = Encoding.UTF8.GetBytes(key[..8]);
        return Convert.ToBase64String(cipher.EncryptCbc(Encoding.UTF8.GetBytes(str), Encoding.UTF8.GetBytes(iv)));
    }
}
