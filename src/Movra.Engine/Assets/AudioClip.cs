namespace Movra.Engine.Assets;

/// <summary>A sound. Its length is known without a sound device too.</summary>
public partial class AudioClip : Asset
{
    public AudioClip()
    {
    }

    public AudioClip(AssetFile file) => Decode(file.Bytes, file.ToString());

    /// <summary>Seconds.</summary>
    public float Length => WaitForLength();
}
