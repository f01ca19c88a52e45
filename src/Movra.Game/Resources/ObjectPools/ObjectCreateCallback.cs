namespace Movra.Game;

/// <summary>Creates a new object for a pool that has no free one.</summary>
public delegate SceneObject ObjectCreateCallback();
