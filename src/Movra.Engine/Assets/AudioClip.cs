namespace Movra.Engine.Assets;

/// <summary>A sound. Its length is known without a sound device too.</summary>
public partial class AudioClip : Asset
{
    public AudioClip()
    {
    }

    public AudioClip(AssetFile file) => Decode(file);

    /// <summary>Seconds.</summary>
    public float Length { get; protected set; }

    partial void Decode(AssetFile file);
}
