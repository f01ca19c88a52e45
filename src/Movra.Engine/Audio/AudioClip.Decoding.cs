using Movra.Engine.Audio;

namespace Movra.Engine.Assets;

public partial class AudioClip
{
    /// <summary>
    /// Size up to which a file is decoded immediately. Larger files, usually music, are decoded in the background.
    /// </summary>
    private const int MaxImmediateBytes = 512 << 10;

    private Task? _decoding;
    private volatile Pcm? _pcm;

    /// <summary>
    /// Decodes a wav, ogg or mp3 file. Throws an <see cref="InvalidDataException"/> for anything else.
    /// </summary>
    public AudioClip(byte[] file) => _pcm = AudioDecoder.Decode(file);

    /// <summary>The decoded sound. Null while it is being decoded, and if decoding failed.</summary>
    internal Pcm? Pcm => _pcm;

    internal bool IsDecoding => _decoding is { IsCompleted: false };

    private void Decode(byte[] file, string name)
    {
        if (file.Length <= MaxImmediateBytes)
        {
            _pcm = AudioDecoder.Decode(file);
            return;
        }
        _decoding = Task.Run(() =>
        {
            try
            {
                _pcm = AudioDecoder.Decode(file);
            }
            catch (InvalidDataException e)
            {
                Log.Error($"the sound {name} can't be played: {e.Message}");
            }
        });
    }

    private float WaitForLength()
    {
        _decoding?.Wait();
        return _pcm?.Seconds ?? 0;
    }
}
