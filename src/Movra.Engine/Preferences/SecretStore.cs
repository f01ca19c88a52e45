using System.Security.Cryptography;

namespace Movra.Engine.Preferences;

/// <summary>
/// Preferences that nobody else may read, such as passwords: encrypted with a key that is made at the first start and,
/// like the file itself, readable by the user only.
/// </summary>
public sealed class SecretStore() : PreferenceStore("secrets")
{
    private const int KeyLength = 32;

    private readonly MirroredFile _keyFile = new(PathOf("secrets.key"));

    // The key's copy is only made once there are secrets. Found out before the base class reads and mends its files.
    private readonly bool _isGone = File.Exists(PathOf("secrets.key.copy")) && !File.Exists(PathOf("secrets"))
        && !File.Exists(PathOf("secrets.copy"));
    private byte[]? _key;
    private bool _isKeyNew;

    public static new SecretStore Current => GameHost.Current.Service<SecretStore>();

    public override bool IsLost => _isGone || base.IsLost;

    protected override byte[] Encode(byte[] plain)
    {
        var stored = new byte[NonceLength + TagLength + plain.Length];
        RandomNumberGenerator.Fill(stored.AsSpan(0, NonceLength));
        using var cipher = new AesGcm(Key, TagLength);
        cipher.Encrypt(stored.AsSpan(0, NonceLength), plain, stored.AsSpan(NonceLength + TagLength),
            stored.AsSpan(NonceLength, TagLength));
        return stored;
    }

    protected override byte[] Decode(byte[] stored)
    {
        if (stored.Length < NonceLength + TagLength)
            throw new CryptographicException("it is too short");
        var plain = new byte[stored.Length - NonceLength - TagLength];
        using var cipher = new AesGcm(Key, TagLength);
        cipher.Decrypt(stored.AsSpan(0, NonceLength), stored.AsSpan(NonceLength + TagLength),
            stored.AsSpan(NonceLength, TagLength), plain);
        return plain;
    }

    protected override void OnWritten()
    {
        if (_isKeyNew)
            _keyFile.Write(Seal(Key));
        _isKeyNew = false;
    }

    private static string PathOf(string file) => Path.Combine(GameHost.Current.Options.DataFolder, file);

    private static int NonceLength => AesGcm.NonceByteSizes.MaxSize;

    private static int TagLength => AesGcm.TagByteSizes.MaxSize;

    private byte[] Key => _key ??= _keyFile.Read(Unseal) ?? MakeKey();

    /// <summary>
    /// A key is stored with its hash, which tells a garbled one; those of earlier versions have none.
    /// </summary>
    private static byte[] Unseal(byte[] stored) =>
        stored.Length == KeyLength || (stored.Length > KeyLength && stored.SequenceEqual(Seal(stored[..KeyLength])))
            ? stored[..KeyLength]
            : throw new CryptographicException("it holds no key");

    private static byte[] Seal(byte[] key) => [.. key, .. SHA256.HashData(key)];

    private byte[] MakeKey()
    {
        var key = RandomNumberGenerator.GetBytes(KeyLength);
        AtomicFile.Write(_keyFile.Path, Seal(key), privately: true);
        _isKeyNew = true;
        return key;
    }
}
