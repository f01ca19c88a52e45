namespace Movra.Game;

/// <summary>Fills a level once its scene is there.</summary>
public interface ILoadLevelCallback
{
    /// <summary>A step routine; the level is shown when it has ended.</summary>
    IEnumerator StartLoad(string name, JsonTree ps);

    /// <summary>How far that is, from 0 to 1.</summary>
    float GetLoadProgress();
}
