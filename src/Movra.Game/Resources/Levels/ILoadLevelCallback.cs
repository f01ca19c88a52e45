namespace Movra.Game;

/// <summary>Adds the objects to a level after its scene has been loaded.</summary>
public interface ILoadLevelCallback
{
    /// <summary>Adds the objects. The level stays covered until the routine has ended.</summary>
    IEnumerator StartLoad(string name, JsonTree ps);

    /// <summary>Returns the progress of <see cref="StartLoad"/>, from 0 to 1.</summary>
    float GetLoadProgress();
}
