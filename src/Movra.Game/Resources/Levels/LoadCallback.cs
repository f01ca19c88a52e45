namespace Movra.Game;

/// <summary>A routine that runs when a level has been loaded.</summary>
public delegate IEnumerator LoadCallback(string name, JsonTree ps);
