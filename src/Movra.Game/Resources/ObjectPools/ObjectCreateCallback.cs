namespace Movra.Game;

/// <summary>Makes a new object for a pool that has none to spare.</summary>
public delegate SceneObject ObjectCreateCallback();
