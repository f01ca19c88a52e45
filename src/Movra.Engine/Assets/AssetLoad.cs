namespace Movra.Engine.Assets;

/// <summary>An asset that is being read. A step routine waits for it by yielding it.</summary>
public sealed class AssetLoad<T>(Task<T?> task) : IOperation where T : Asset
{
    public bool IsDone => task.IsCompleted;

    /// <summary>The asset once it is there; null before, and when there is none.</summary>
    public T? Asset => task.IsCompletedSuccessfully ? task.Result : null;
}
