namespace Movra.Engine.Assets;

/// <summary>
/// Base class of everything that is loaded from content, such as textures and sounds. All users share the same
/// instance, and <see cref="EngineObject.Name"/> is its resource path.
/// </summary>
public abstract class Asset : EngineObject;
