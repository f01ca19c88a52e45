using System.Security.Cryptography;

namespace Movra.Engine.Preferences;

/// <summary>
/// Stores preferences such as passwords in encrypted form. The key is created when the first secret is stored. Only the
/// user has permission to read the files.
/// </summary>
public sealed class SecretStore() : PreferenceStore("secrets")
{
    private const int KeyLength = 32;

    private readonly MirroredFile _keyFile = new(PathOf("secrets.key"));

    // Whether secrets were stored before but their files are missing. A copy of the key file exists only if secrets
    // have been stored. This initializer runs before the base class reads and repairs the files.
    private readonly bool _areFilesMissing = File.Exists(PathOf("secrets.key.copy")) && !File.Exists(PathOf("secrets"))
        && !File.Exists(PathOf("secrets.copy"));
    private byte[]? _key;
    private bool _isKeyNew;

    public static new SecretStore Current => GameHost.Current.GetService<SecretStore>();

    public override bool HasLostData => _areFilesMissing || base.HasLostData;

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
            _keyFile.Write(AppendHash(Key));
        _isKeyNew = false;
    }

    private static string PathOf(string file) => Path.Combine(GameHost.Current.Options.DataFolder, file);

    private static int NonceLength => AesGcm.NonceByteSizes.MaxSize;

    private static int TagLength => AesGcm.TagByteSizes.MaxSize;

    private byte[] Key => _key ??= _keyFile.Read(RemoveHash) ?? CreateKey();

    /// <summary>
    /// Returns the key from the contents of its file. A hash after the key reveals damage; files of earlier versions
    /// have no hash.
    /// </summary>
    private static byte[] RemoveHash(byte[] stored) =>
        stored.Length == KeyLength
        || (stored.Length > KeyLength && stored.SequenceEqual(AppendHash(stored[..KeyLength])))
            ? stored[..KeyLength]
            : throw new CryptographicException("it holds no key");

    private static byte[] AppendHash(byte[] key) => [.. key, .. SHA256.HashData(key)];

    private byte[] CreateKey()
    {
        var key = RandomNumberGenerator.GetBytes(KeyLength);
        AtomicFile.Write(_keyFile.Path, AppendHash(key), isPrivate: true);
        _isKeyNew = true;
        return key;
    }
}
