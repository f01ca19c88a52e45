using Movra.Engine.Audio;

namespace Movra.Engine.Assets;

public partial class AudioClip
{
    /// <summary>Longer files, which is to say music, are decoded while the game goes on.</summary>
    private const int DecodedAtOnce = 512 << 10;

    private Task? _decoding;
    private volatile Pcm? _pcm;

    /// <summary>A sound from the bytes of a wav, ogg or mp3 file. Throws when they are none.</summary>
    public AudioClip(byte[] file) => _pcm = AudioDecoder.Decode(file);

    /// <summary>Null until it is decoded, and for good when it can't be.</summary>
    internal Pcm? Pcm => _pcm;

    internal bool IsDecoding => _decoding is { IsCompleted: false };

    private void Decode(byte[] file, string name)
    {
        if (file.Length <= DecodedAtOnce)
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
                Log.Error($"the sound {name} is silent: {e.Message}");
            }
        });
    }

    private float WaitForLength()
    {
        _decoding?.Wait();
        return _pcm?.Seconds ?? 0;
    }
}
