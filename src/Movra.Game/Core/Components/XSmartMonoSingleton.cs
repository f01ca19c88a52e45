namespace Movra.Game;

/// <summary>
/// Base class of components that normally exist once. <see cref="instance"/> returns the one created last.
/// </summary>
public abstract class XSmartMonoSingleton<T> : XSmartBehaviour where T : XSmartMonoSingleton<T>
{
    private static T? _instance;

    public static T instance => _instance!;

    protected override void OnCreated() => _instance = this as T;
}
