using System.Collections.Concurrent;
using Movra.Engine.Animation;
using Movra.Engine.Drawing;

namespace Movra.Engine.Assets;

/// <summary>How one class of assets is read.</summary>
/// <param name="Extensions">The files that hold it, the first one found wins.</param>
/// <param name="Read">Makes it from a file, on any thread; throws when the file is broken.</param>
/// <param name="Placeholder">What is shown in place of a broken one.</param>
public sealed record AssetKind(string[] Extensions, Func<AssetFile, Asset> Read, Func<Asset?> Placeholder)
{
    private static readonly ConcurrentDictionary<Type, AssetKind> s_known = new()
    {
        [typeof(TextAsset)] = new([".txt", ".json", ".bytes"], static f => new TextAsset(f.Bytes), static () => null),
        [typeof(Texture)] = new([PackedPicture.Extension, ".png", ".jpg"], Texture.Read,
            static () => new Texture(Pixels.Checkered())),
        [typeof(SpriteAtlas)] = new([".json"], AtlasReader.Read, static () => null),
        [typeof(AudioClip)] = new([".ogg", ".wav", ".mp3"], static f => new AudioClip(f), static () => new AudioClip()),
        [typeof(Font)] = new([".ttf"], static f => new Font(f), static () => null),
        [typeof(Material)] = new(
            [".material"], MaterialReader.Read,
            static () => new Material("Unlit/Transparent Colored") { Color = new Color(1, 0, 1) }),
        [typeof(Timeline)] = new([".timeline"], Timeline.Read, static () => null),
    };

    public static AssetKind? Find(Type type) => s_known.GetValueOrDefault(type);

    public static IReadOnlyList<string> ExtensionsOf(Type type) =>
        type == typeof(Template) ? [".xml"] : Find(type)?.Extensions ?? [];

    /// <summary>Lets the store read a further class of assets.</summary>
    public static void Add<T>(AssetKind kind) where T : Asset => s_known[typeof(T)] = kind;
}
