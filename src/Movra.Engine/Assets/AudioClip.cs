namespace Movra.Engine.Assets;

/// <summary>A sound. Its length is known even without a sound device.</summary>
public partial class AudioClip : Asset
{
    public AudioClip()
    {
    }

    public AudioClip(AssetFile file) => Decode(file.Bytes, file.ToString());

    /// <summary>Length in seconds. Waits until the sound is decoded.</summary>
    public float Length => WaitForLength();
}
