namespace Movra.Engine.Assets;

/// <summary>A place where asset files lie: the content that ships with the program, or a loaded bundle.</summary>
public interface IAssetSource
{
    /// <summary>The bytes of a file by its path with extension, or null. May be called from any thread.</summary>
    byte[]? Read(string file);
}
