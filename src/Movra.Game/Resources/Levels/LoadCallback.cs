namespace Movra.Game;

/// <summary>A step routine that runs when a level is ready.</summary>
public delegate IEnumerator LoadCallback(string name, JsonTree ps);
