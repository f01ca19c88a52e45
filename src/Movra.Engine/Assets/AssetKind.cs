using System.Collections.Concurrent;
using Movra.Engine.Animation;
using Movra.Engine.Drawing;

namespace Movra.Engine.Assets;

/// <summary>Describes how a class of assets is read from files.</summary>
/// <param name="Extensions">The possible file extensions. The first one for which there is a file is used.</param>
/// <param name="Read">Creates the asset from a file. May run on any thread and throws if the file is broken.</param>
/// <param name="Placeholder">Creates what replaces a broken asset, or returns null.</param>
public sealed record AssetKind(string[] Extensions, Func<AssetFile, Asset> Read, Func<Asset?> Placeholder)
{
    private static readonly ConcurrentDictionary<Type, AssetKind> s_kinds = new()
    {
        [typeof(TextAsset)] = new([".txt", ".json", ".bytes"], static f => new TextAsset(f.Bytes), static () => null),
        [typeof(Texture)] = new([PackedPicture.Extension, ".png", ".jpg"], Texture.Read,
            static () => new Texture(Bitmap.CreatePlaceholder())),
        [typeof(SpriteAtlas)] = new([".json"], AtlasReader.Read, static () => null),
        [typeof(AudioClip)] = new([".ogg", ".wav", ".mp3"], static f => new AudioClip(f), static () => new AudioClip()),
        [typeof(Font)] = new([".ttf"], static f => new Font(f), static () => null),
        [typeof(Material)] = new(
            [".material"], MaterialReader.Read,
            static () => new Material("Unlit/Transparent Colored") { Color = new Color(1, 0, 1) }),
        [typeof(Timeline)] = new([".timeline"], Timeline.Read, static () => null),
    };

    public static AssetKind? Find(Type type) => s_kinds.GetValueOrDefault(type);

    public static IReadOnlyList<string> ExtensionsOf(Type type) =>
        type == typeof(Template) ? [".xml"] : Find(type)?.Extensions ?? [];

    /// <summary>Registers how another class of assets is read.</summary>
    public static void Add<T>(AssetKind kind) where T : Asset => s_kinds[typeof(T)] = kind;
}
