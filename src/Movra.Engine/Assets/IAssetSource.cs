namespace Movra.Engine.Assets;

/// <summary>A source of asset files: the content that ships with the program, or a loaded bundle.</summary>
public interface IAssetSource
{
    /// <summary>
    /// Reads a file by its path with extension. Returns null if there is none. May be called from any thread.
    /// </summary>
    byte[]? Read(string file);
}
