namespace Movra.Engine.Assets;

/// <summary>
/// Something read from content and shared by all who use it. <see cref="EngineObject.Name"/> is its resource path.
/// </summary>
public abstract class Asset : EngineObject;
